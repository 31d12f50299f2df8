/*
 * Groups actions so that one update() call checks them all, or none while the set is inactive.
 * Digital and analog actions are kept in separate arrays, and add() and remove() find the right
 * array by casting the action to each type in turn. destroy() also destroys the actions that the
 * set still holds.
 */
#include "flixel/input/actions/FlxActionSet.h"

#include "runtime/Json.h"

namespace flixel::input::actions {

void FlxActionSet::construct(const String& name, const Array<Ref<FlxActionDigital>>& digitalActions,
                             const Array<Ref<FlxActionAnalog>>& analogActions) {
  this->name = name;
  // A missing array is replaced by an empty one, because add() and the loops below need an array
  // to work on.
  this->digitalActions = digitalActions ? digitalActions : Array<Ref<FlxActionDigital>>::make();
  this->analogActions = analogActions ? analogActions : Array<Ref<FlxActionAnalog>>::make();
}

namespace {
template <class T>
bool addTo(Array<Ref<T>>& actions, const Ref<T>& action) {
  // A failed cast arrives here as null. So an analog action is refused for the digital array, and
  // add() goes on to the analog one.
  if (!action || actions.contains(action)) return false;
  actions.push(action);
  return true;
}
template <class T>
Array<String> namesOf(const Array<Ref<T>>& actions) {
  auto names = Array<String>::make();
  for (const Ref<T>& action : actions) names.push(action->name);
  return names;
}
}  // namespace

bool FlxActionSet::add(const Ref<FlxAction>& action) {
  return addTo(digitalActions, action.as<FlxActionDigital>()) || addTo(analogActions, action.as<FlxActionAnalog>());
}

bool FlxActionSet::remove(const Ref<FlxAction>& action, bool destroy) {
  bool found =
      digitalActions.remove(action.as<FlxActionDigital>()) || analogActions.remove(action.as<FlxActionAnalog>());
  // Only an action that was found in this set is destroyed.
  if (found && destroy) action->destroy();
  return found;
}

void FlxActionSet::update() {
  if (!active) return;
  for (const Ref<FlxActionDigital>& action : digitalActions) action->check();
  for (const Ref<FlxActionAnalog>& action : analogActions) action->check();
}

void FlxActionSet::destroy() {
  for (const Ref<FlxActionDigital>& action : digitalActions) action->destroy();
  for (const Ref<FlxActionAnalog>& action : analogActions) action->destroy();
  digitalActions.clear();
  analogActions.clear();
}

String FlxActionSet::toJson() {
  return Json::stringify(
      Record{{"name", name}, {"digitalActions", namesOf(digitalActions)}, {"analogActions", namesOf(analogActions)}});
}

}  // namespace flixel::input::actions
