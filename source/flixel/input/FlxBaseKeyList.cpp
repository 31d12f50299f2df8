#include "flixel/input/FlxBaseKeyList.h"

namespace flixel::input {

// A search through all is quick enough: a player uses a few dozen keys, and letters of other alphabets have
// high numbers.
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

void FlxButtons::setButton(int ID, bool down) {
  if (ID < 0) return;
  if (!button(ID)) buttons_.push_back(make<FlxInput>(ID));
  down ? button(ID)->press() : button(ID)->release();
}

void FlxButtons::updateButtons() {
  for (auto& button : buttons_) button->update();
}

void FlxButtons::resetButtons() {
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
