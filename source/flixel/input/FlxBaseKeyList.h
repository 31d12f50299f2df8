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
  // Buttons that were never pressed count as released. ID -2: true if any button has this status; -1: if none has.
  virtual bool checkStatus(int ID, int status);
  bool anyPressed(const Array<int>& IDs) { return any(IDs, FlxInputState::PRESSED); }
  bool anyJustPressed(const Array<int>& IDs) { return any(IDs, FlxInputState::JUST_PRESSED); }
  bool anyJustReleased(const Array<int>& IDs) { return any(IDs, FlxInputState::JUST_RELEASED); }
  // These return the ID of a button; -1 if there is none.
  int firstPressed() { return first(FlxInputState::PRESSED); }
  int firstJustPressed() { return first(FlxInputState::JUST_PRESSED); }
  int firstJustReleased() { return first(FlxInputState::JUST_RELEASED); }

 protected:
  void setButton(int ID, bool down);
  void updateButtons();
  void resetButtons();    // held buttons must be released before they can count as just pressed again
  void releaseButtons();  // for a device that will report no more releases: disconnected, or without focus

 private:
  int first(int status);
  bool any(const Array<int>& IDs, int status);
  FlxInput* button(int ID);  // null when it was never pressed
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
