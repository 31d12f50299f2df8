/*
 * Keeps a list of input devices and passes each reset, update and focus event on to them in list
 * order. Calls go through one helper, which skips entries that don't implement IFlxInputManager. A
 * state switch resets the devices only while resetOnStateSwitch is set.
 */
#include "flixel/system/frontEnds/InputFrontEnd.h"

#include "flixel/system/Contain.h"

namespace flixel::system::frontEnds {

using input::IFlxInputManager;

namespace {

template <class Do>
void each(const Array<Ref<Object>>& list, Do action) {
  for (Ref<Object> input : list)
    if (auto* manager = dynamic_cast<IFlxInputManager*>(input.get()))
      contain(input, "input", [&] { action(*manager); });
}

}  // namespace

Ref<Object> InputFrontEnd::add(const Ref<Object>& input) {
  if (input && !list.contains(input)) list.push(input);
  return input;
}

Ref<Object> InputFrontEnd::remove(const Ref<Object>& input) { return list.remove(input) ? input : nullptr; }

// The new input takes over the old one's index, so the order in which devices are updated stays
// the same. If the old input is null or not listed, nothing changes and the result is null.
Ref<Object> InputFrontEnd::replace(const Ref<Object>& oldInput, const Ref<Object>& newInput) {
  int index = oldInput ? list.indexOf(oldInput) : -1;
  if (index < 0) return nullptr;
  list.set(index, newInput);
  return newInput;
}

void InputFrontEnd::reset() {
  each(list, [](IFlxInputManager& input) { input.reset(); });
}
void InputFrontEnd::update() {
  each(list, [](IFlxInputManager& input) { input.update(); });
}
void InputFrontEnd::onFocus() {
  each(list, [](IFlxInputManager& input) { input.onFocus(); });
}
void InputFrontEnd::onFocusLost() {
  each(list, [](IFlxInputManager& input) { input.onFocusLost(); });
}
void InputFrontEnd::onStateSwitch() {
  if (resetOnStateSwitch) reset();
}

}  // namespace flixel::system::frontEnds
