/*
 * Builds the tables between key names and codes from FLX_KEYS and looks keys up in them.
 */
#include "flixel/input/keyboard/FlxKey.h"

#include "openfl/ui/Keyboard.h"

namespace flixel::input::keyboard {

Map<String, int> FlxKey::fromStringMap{{"ANY", ANY},
                                       {"NONE", NONE},
#define KEY(name, code) {#name, code},
                                       FLX_KEYS(KEY)
#undef KEY
};

// Reads fromStringMap during initialization, so it must be defined after it.
Map<int, String> FlxKey::toStringMap = [] {
  auto names = Map<int, String>::make();
  for (auto [name, code] : fromStringMap) names.set(code, name);
  return names;
}();

String FlxKey::toString(int code) {
  const String name = toStringMap.get(code);
  // Codes outside FLX_KEYS have no entry here, so their name comes from openfl.
  return name ? name : openfl::ui::Keyboard::nameOf(code);
}

int FlxKey::fromString(const String& name) {
  // The names in the table are upper case, so "space" is found as SPACE and gives 32.
  String key = name.toUpperCase();
  return fromStringMap.exists(key) ? fromStringMap.get(key) : NONE;
}

}  // namespace flixel::input::keyboard
