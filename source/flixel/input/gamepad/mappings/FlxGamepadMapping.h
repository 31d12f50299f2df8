// Which of a device's buttons counts as which, and what is printed on it.
//
// All devices report by the place of a button, so the plain mapping serves them all; the others know the
// names that players read. A game may set a mapping of its own on a pad.
#pragma once

#include "runtime/runtime.h"

namespace flixel::input::gamepad::mappings {

class FlxGamepadMapping : public Object {
 public:
  bool supportsMotion = false;
  bool supportsPointer = false;

  virtual int getID(int rawID);  // a FlxGamepadInputID; NONE when the game doesn't hear of it
  virtual int getRawID(int ID);  // -1 when the device has none
  virtual String getInputLabel(int ID);
  HIDDEN static Ref<FlxGamepadMapping> forDevice(const String& name);

 protected:
  // Names for A, B, X, Y, the left and right shoulder, back, start, and the left and right trigger.
  String label(int ID, const char* const (&names)[10]);
};

#define MAPPING(name)                      \
  class name : public FlxGamepadMapping {  \
   public:                                 \
    String getInputLabel(int ID) override; \
  };
MAPPING(XInputMapping)
MAPPING(LogitechMapping)
MAPPING(MFiMapping)
MAPPING(OUYAMapping)
MAPPING(PS4Mapping)
MAPPING(PSVitaMapping)
MAPPING(SwitchProMapping)
MAPPING(SwitchJoyconLeftMapping)
MAPPING(SwitchJoyconRightMapping)
MAPPING(WiiRemoteMapping)
MAPPING(MayflashWiiRemoteMapping)
#undef MAPPING

}  // namespace flixel::input::gamepad::mappings
