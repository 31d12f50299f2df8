/*
 * Gives each key in FLX_KEYS a read-only bool property whose getter calls check() with the code of
 * that key.
 */
#pragma once

#include "flixel/input/FlxBaseKeyList.h"
#include "flixel/input/keyboard/FlxKey.h"

namespace flixel::input::keyboard {

class FlxKeyList : public FlxBaseKeyList {
 public:
  using Self = FlxKeyList;
#define KEY(name, code)        \
  PROPERTY_READER(bool, name); \
  bool get_##name() { return check(code); }
  FLX_KEYS(KEY)
#undef KEY
};

}  // namespace flixel::input::keyboard
