// Interface to the state of anything that acts as a button, such as a key or an on-screen button.
#pragma once

namespace flixel::input {

class IFlxInput {
 public:
  virtual ~IFlxInput() = default;
  virtual bool get_justReleased() = 0;
  virtual bool get_released() = 0;
  virtual bool get_pressed() = 0;
  virtual bool get_justPressed() = 0;
};

}  // namespace flixel::input
