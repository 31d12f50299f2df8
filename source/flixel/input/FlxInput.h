// A button of any device.
//
// Presses and releases take effect at the next update. A tap that starts and ends between two updates still counts: it
// is just pressed in one frame and just released in the next.
#pragma once

#include "flixel/input/FlxInputState.h"
#include "flixel/input/IFlxInput.h"

namespace flixel::input {

class FlxInput : public Object, public IFlxInput {
 public:
  using Self = FlxInput;
  void construct(int ID = 0) { this->ID = ID; }

  int ID = 0;
  int current = FlxInputState::RELEASED;
  PROPERTY_READER(bool, justReleased);
  PROPERTY_READER(bool, released);
  PROPERTY_READER(bool, pressed);
  PROPERTY_READER(bool, justPressed);

  virtual void press();
  virtual void release();
  virtual void update();
  virtual void reset();
  // Resets the state to RELEASED. If the button is still held, the next update makes it PRESSED, not JUST_PRESSED.
  HIDDEN void forgetPress();
  bool hasState(int state) const;
  bool get_justReleased() override { return current == FlxInputState::JUST_RELEASED; }
  bool get_released() override { return current <= 0; }
  bool get_pressed() override { return current > 0; }
  bool get_justPressed() override { return current == FlxInputState::JUST_PRESSED; }

 private:
  bool down_ = false;     // the state that the device reported last
  bool pressed_ = false;  // was pressed since the last update
};

}  // namespace flixel::input
