#pragma once

#include "flixel/input/gamepad/FlxGamepadInputID.h"

namespace flixel::input::gamepad {

// Describes a stick: the numbers of its two axes, and the button numbers of its four directions if it is also used as a
// D-pad.
class FlxGamepadAnalogStick : public Object {
 public:
  void construct(int x = 0, int y = 1, const Record& settings = nullptr) {
    this->x = x;
    this->y = y;
    if (!settings) return;
    digitalThreshold = settings.get<double>("threshold", digitalThreshold);
    rawUp = settings.get<int>("up", rawUp);
    rawDown = settings.get<int>("down", rawDown);
    rawLeft = settings.get<int>("left", rawLeft);
    rawRight = settings.get<int>("right", rawRight);
  }
  int x = 0, y = 1;
  int rawUp = -1, rawDown = -1, rawLeft = -1, rawRight = -1;  // -1: no button
  double digitalThreshold = 0.5;
  String toString() override { return "(x: "_s + Value(x).toString() + " | y: "_s + Value(y).toString() + ")"_s; }
};

}  // namespace flixel::input::gamepad
