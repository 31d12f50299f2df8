// The button states of an input device, and lists that query one state by button name: keys->justPressed->SPACE.
#pragma once

#include "flixel/input/FlxInput.h"
#include "flixel/system/replay/FrameRecord.h"

namespace flixel::input {

class FlxButtons : public Object {
 public:
  // For replays: record() returns the buttons that aren't released (null: none), playback() restores their states.
  Array<Ref<system::replay::CodeValuePair>> record();
  void playback(const Array<Ref<system::replay::CodeValuePair>>& record);
  // Whether a button has this status (a FlxInputState). ID -2: whether any button has it; ID -1: whether no button has
  // it. A button that was never pressed counts as released.
  virtual bool checkStatus(int ID, int status);
  bool anyPressed(const Array<int>& IDs) { return any(IDs, FlxInputState::PRESSED); }
  bool anyJustPressed(const Array<int>& IDs) { return any(IDs, FlxInputState::JUST_PRESSED); }
  bool anyJustReleased(const Array<int>& IDs) { return any(IDs, FlxInputState::JUST_RELEASED); }
  // Return the ID of a pressed, just pressed or just released button; -1 if there is none.
  int firstPressed() { return first(FlxInputState::PRESSED); }
  int firstJustPressed() { return first(FlxInputState::JUST_PRESSED); }
  int firstJustReleased() { return first(FlxInputState::JUST_RELEASED); }

 protected:
  void setButton(int ID, bool down);
  void updateButtons();
  void resetButtons();    // sets all to RELEASED; buttons that are still held become PRESSED, not JUST_PRESSED
  void releaseButtons();  // marks all as released: after a disconnect or loss of focus, no release is reported

 private:
  int first(int status);
  bool any(const Array<int>& IDs, int status);
  FlxInput* button(int ID);  // null if the button was never pressed
  std::vector<Ref<FlxInput>> buttons_;
};

class FlxBaseKeyList : public Object {
 public:
  using Self = FlxBaseKeyList;
  void construct(int status = FlxInputState::PRESSED, const Ref<FlxButtons>& owner = {}) {
    status_ = status;
    owner_ = owner;
  }
  PROPERTY_READER(bool, ANY);
  PROPERTY_READER(bool, NONE);

  virtual bool check(int ID) { return owner_ && owner_->checkStatus(ID, status_); }
  bool get_ANY() { return check(-2); }
  bool get_NONE() { return !check(-2); }

 private:
  Ref<FlxButtons> owner_;
  int status_ = 0;
};

}  // namespace flixel::input
