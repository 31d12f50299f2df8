#include "flixel/input/FlxBaseKeyList.h"

namespace flixel::input {

bool FlxButtons::checkStatus(int ID, int status) {
  if (ID == -2) return first(status) >= 0;
  if (ID == -1) return first(status) < 0;
  if (ID >= 0 && ID < static_cast<int>(buttons_.size()) && buttons_[ID]) return buttons_[ID]->hasState(status);
  return status == FlxInputState::RELEASED;
}

void FlxButtons::setButton(int ID, bool down) {
  constexpr int limit = 1024;  // devices have fewer; a wild number must not take memory
  if (ID < 0 || ID >= limit) return;
  if (ID >= static_cast<int>(buttons_.size())) buttons_.resize(ID + 1);
  if (!buttons_[ID]) buttons_[ID] = make<FlxInput>(ID);
  down ? buttons_[ID]->press() : buttons_[ID]->release();
}

void FlxButtons::updateButtons() {
  for (auto& button : buttons_)
    if (button) button->update();
}

void FlxButtons::resetButtons() {
  for (auto& button : buttons_)
    if (button) button->reset();
}

int FlxButtons::first(int status) {
  for (auto& button : buttons_)
    if (button && button->hasState(status)) return button->ID;
  return -1;
}

bool FlxButtons::any(const Array<int>& IDs, int status) {
  if (!IDs) return false;
  for (int ID : IDs)
    if (checkStatus(ID, status)) return true;
  return false;
}

}  // namespace flixel::input
