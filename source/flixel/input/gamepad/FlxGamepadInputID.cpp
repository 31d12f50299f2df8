/*
 * Builds the tables between names and IDs from FLX_GAMEPAD_INPUTS, so an input added to that list
 * can be looked up both ways.
 */
#include "flixel/input/gamepad/FlxGamepadInputID.h"

namespace flixel::input::gamepad {

Map<String, int> FlxGamepadInputID::fromStringMap{{"ANY", ANY},
                                                  {"NONE", NONE},
#define INPUT(name, id) {#name, id},
                                                  FLX_GAMEPAD_INPUTS(INPUT)
#undef INPUT
};

// Must stay below fromStringMap: variables in one file are initialized from top to bottom, and
// this one reads the other.
Map<int, String> FlxGamepadInputID::toStringMap = [] {
  auto names = Map<int, String>::make();
  for (auto [name, code] : fromStringMap) names.set(code, name);
  return names;
}();

int FlxGamepadInputID::fromString(const String& name) {
  String key = name.toUpperCase();
  return fromStringMap.exists(key) ? fromStringMap.get(key) : NONE;
}

}  // namespace flixel::input::gamepad
