#pragma once

#include "flixel/input/gamepad/FlxGamepadInputID.h"

namespace flixel::input::gamepad {

// How a device's stick is reported: the numbers of its two axes, and what each direction counts as when the stick is
// used like four buttons.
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
  int rawUp = -1, rawDown = -1, rawLeft = -1, rawRight = -1;  // -1: only as a stick
  double digitalThreshold = 0.5;
  String toString() override { return "(x: "_s + Value(x).toString() + " | y: "_s + Value(y).toString() + ")"_s; }
};

}  // namespace flixel::input::gamepad
