// The buttons of a device, and lists of those in one state, to be asked by name: keys->justPressed->SPACE.
#pragma once

#include "flixel/input/FlxInput.h"
#include "flixel/system/replay/FrameRecord.h"

namespace flixel::input {

class FlxButtons : public Object {
 public:
  // What isn't up, for replays; and the way back.
  Array<Ref<system::replay::CodeValuePair>> record();
  void playback(const Array<Ref<system::replay::CodeValuePair>>& record);
  // Any number may be asked for; those that the device doesn't have are up. -2 stands for any button, -1 for
  // "no button at all".
  virtual bool checkStatus(int ID, int status);
  bool anyPressed(const Array<int>& IDs) { return any(IDs, FlxInputState::PRESSED); }
  bool anyJustPressed(const Array<int>& IDs) { return any(IDs, FlxInputState::JUST_PRESSED); }
  bool anyJustReleased(const Array<int>& IDs) { return any(IDs, FlxInputState::JUST_RELEASED); }
  // -1 when there is none.
  int firstPressed() { return first(FlxInputState::PRESSED); }
  int firstJustPressed() { return first(FlxInputState::JUST_PRESSED); }
  int firstJustReleased() { return first(FlxInputState::JUST_RELEASED); }

 protected:
  void setButton(int ID, bool down);
  void updateButtons();
  void resetButtons();    // what is held counts as pressed again once it was let go
  void releaseButtons();  // for a device that tells no more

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
