/*
 * Translates button numbers with one shared table and picks the button labels by controller type.
 * forDevice() chooses the subclass from the device's name. Its getInputLabel() passes ten labels
 * to label(), which matches them to IDs by position and leaves all other inputs to the base class.
 */
#include "flixel/input/gamepad/mappings/FlxGamepadMapping.h"

#include "flixel/input/gamepad/FlxGamepadInputID.h"

namespace flixel::input::gamepad::mappings {

using Input = FlxGamepadInputID;

namespace {

// Indexed by the device's button number.
constexpr int kInputs[] = {Input::A,
                           Input::B,
                           Input::X,
                           Input::Y,
                           Input::BACK,
                           Input::GUIDE,
                           Input::START,
                           Input::LEFT_STICK_CLICK,
                           Input::RIGHT_STICK_CLICK,
                           Input::LEFT_SHOULDER,
                           Input::RIGHT_SHOULDER,
                           Input::DPAD_UP,
                           Input::DPAD_DOWN,
                           Input::DPAD_LEFT,
                           Input::DPAD_RIGHT};

}  // namespace

// For example, 9 gives LEFT_SHOULDER. Numbers outside the table give NONE.
int FlxGamepadMapping::getID(int rawID) {
  return rawID >= 0 && rawID < static_cast<int>(std::size(kInputs)) ? kInputs[rawID] : Input::NONE;
}

// Searches the same table backwards: START is found at index 6. Triggers and stick directions are
// axes, not buttons, and give -1.
int FlxGamepadMapping::getRawID(int ID) {
  auto found = std::find(std::begin(kInputs), std::end(kInputs), ID);
  return found == std::end(kInputs) ? -1 : static_cast<int>(found - std::begin(kInputs));
}

String FlxGamepadMapping::getInputLabel(int ID) {
  String name = Input::toString(ID);
  // Makes the label from the constant's name: DPAD_UP becomes "dpad up". An ID without a name
  // gives null.
  return name ? String(name.toLowerCase().split("_").join(" ")) : nullptr;
}

// The order of "named" is the order of the arguments in each LABELS row below. Changing one
// without the other gives buttons the wrong labels.
String FlxGamepadMapping::label(int ID, const char* const (&names)[10]) {
  static constexpr int named[] = {Input::A,
                                  Input::B,
                                  Input::X,
                                  Input::Y,
                                  Input::LEFT_SHOULDER,
                                  Input::RIGHT_SHOULDER,
                                  Input::BACK,
                                  Input::START,
                                  Input::LEFT_TRIGGER,
                                  Input::RIGHT_TRIGGER};
  // A nullptr entry is returned as it is. It doesn't fall back to the general name below.
  for (int i = 0; i < 10; ++i)
    if (named[i] == ID) return names[i];
  // The class name in front prevents a virtual call. Without it, the subclass's getInputLabel()
  // would run, call label() again and never return.
  return FlxGamepadMapping::getInputLabel(ID);
}

// Defines the getInputLabel() that MAPPING declares in the header, so each class there needs a row
// here.
#define LABELS(mapping, ...) \
  String mapping::getInputLabel(int ID) { return label(ID, {__VA_ARGS__}); }
// Example: B is at index 1 of "named", so this mapping returns "b" for it and PS4Mapping returns
// "circle".
LABELS(XInputMapping, "a", "b", "x", "y", "lb", "rb", "back", "start", "lt", "rt")
LABELS(LogitechMapping, "2", "3", "1", "4", "5", "6", "9", "10", "7", "8")
LABELS(MFiMapping, "a", "b", "x", "y", "l1", "r1", "back", "menu", "l2", "r2")
LABELS(OUYAMapping, "o", "a", "u", "y", "l1", "r1", nullptr, nullptr, "l2", "r2")
LABELS(PS4Mapping, "x", "circle", "square", "triangle", "l1", "r1", "share", "options", "l2", "r2")
LABELS(PSVitaMapping, "x", "circle", "square", "triangle", "l", "r", "select", "start", nullptr, nullptr)
LABELS(SwitchProMapping, "a", "b", "x", "y", "l", "r", "minus", "plus", "zl", "zr")
LABELS(SwitchJoyconLeftMapping, "down", "right", "left", "up", "sl", "sr", nullptr, "minus", nullptr, nullptr)
LABELS(SwitchJoyconRightMapping, "a", "x", "b", "y", "sl", "sr", nullptr, "plus", nullptr, nullptr)
LABELS(WiiRemoteMapping, "a", "b", "1", "2", nullptr, nullptr, "minus", "plus", nullptr, nullptr)
LABELS(MayflashWiiRemoteMapping, "a", "b", "1", "2", "c", "z", "minus", "plus", nullptr, nullptr)
#undef LABELS

Ref<FlxGamepadMapping> FlxGamepadMapping::forDevice(const String& deviceName) {
  // Compared in lower case, so the parts below must be lower case as well. A null name matches
  // none of them and gets the default at the end.
  const String name = deviceName ? deviceName.toLowerCase() : ""_s;
  auto has = [&](const char* part) { return name.indexOf(part) >= 0; };
  // The one-sided controllers must be tested before the plain "joy-con" below, which their names
  // contain too.
  if (has("joy-con (l)")) return make<SwitchJoyconLeftMapping>();
  if (has("joy-con (r)")) return make<SwitchJoyconRightMapping>();
  if (has("switch") || has("joy-con") || has("pro controller")) return make<SwitchProMapping>();
  if (has("ps4") || has("ps5") || has("ps3") || has("dualshock") || has("dualsense")) return make<PS4Mapping>();
  // The default for unknown names. Mappings that don't appear in this function are only used if a
  // game assigns them.
  return make<XInputMapping>();
}

}  // namespace flixel::input::gamepad::mappings
