#include "flixel/input/FlxBaseKeyList.h"

namespace flixel::input {

using system::replay::CodeValuePair;

// Linear search: a player uses a few dozen keys, and an array indexed by key code would be huge, because letters of
// other alphabets have high codes.
FlxInput* FlxButtons::button(int ID) {
  for (auto& button : buttons_)
    if (button->ID == ID) return button;
  return nullptr;
}

bool FlxButtons::checkStatus(int ID, int status) {
  if (ID == -2) return first(status) >= 0;
  if (ID == -1) return first(status) < 0;
  FlxInput* known = button(ID);
  return known ? known->hasState(status) : status == FlxInputState::RELEASED;
}

Array<Ref<CodeValuePair>> FlxButtons::record() {
  Array<Ref<CodeValuePair>> down;
  for (auto& button : buttons_) {
    if (button->current == FlxInputState::RELEASED) continue;
    if (!down) down = Array<Ref<CodeValuePair>>::make();
    down.push(make<CodeValuePair>(button->ID, button->current));
  }
  return down;
}

void FlxButtons::playback(const Array<Ref<CodeValuePair>>& record) {
  for (auto& button : buttons_) button->current = FlxInputState::RELEASED;
  if (!record) return;
  for (Ref<CodeValuePair> pair : record) {
    if (pair->code < 0) continue;
    if (!button(pair->code)) buttons_.push_back(make<FlxInput>(pair->code));
    button(pair->code)->current = pair->value;
  }
}

void FlxButtons::setButton(int ID, bool down) {
  if (ID < 0) return;
  if (!button(ID)) buttons_.push_back(make<FlxInput>(ID));
  down ? button(ID)->press() : button(ID)->release();
}

void FlxButtons::updateButtons() {
  for (auto& button : buttons_) button->update();
}

// Keeps the buttons' down_ flags: without them, the next key repeat or slight stick movement would be a new press.
void FlxButtons::resetButtons() {
  for (auto& button : buttons_) button->forgetPress();
}

void FlxButtons::releaseButtons() {
  for (auto& button : buttons_) button->reset();
}

int FlxButtons::first(int status) {
  for (auto& button : buttons_)
    if (button->hasState(status)) return button->ID;
  return -1;
}

bool FlxButtons::any(const Array<int>& IDs, int status) {
  if (!IDs) return false;
  for (int ID : IDs)
    if (checkStatus(ID, status)) return true;
  return false;
}

}  // namespace flixel::input
