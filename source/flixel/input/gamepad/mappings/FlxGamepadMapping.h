// Maps the button numbers of a controller to FlxGamepadInputID, and returns the label that is printed on a button.
//
// On all controllers, the same button number means the same position. So one table in the base class is enough, and
// subclasses only differ in the labels. A game may assign its own mapping to a gamepad.
#pragma once

#include "runtime/runtime.h"

namespace flixel::input::gamepad::mappings {

class FlxGamepadMapping : public Object {
 public:
  bool supportsMotion = false;
  bool supportsPointer = false;

  virtual int getID(int rawID);  // returns a FlxGamepadInputID; NONE if there is none for this button
  virtual int getRawID(int ID);  // -1 if no button of the device has this ID
  virtual String getInputLabel(int ID);
  HIDDEN static Ref<FlxGamepadMapping> forDevice(const String& name);

 protected:
  // "names" are the labels of A, B, X, Y, left shoulder, right shoulder, back, start, left trigger, right trigger.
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
