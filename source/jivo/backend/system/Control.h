// Game actions ("controls") to which keys and buttons can be bound, and input devices.
#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::system {

enum class Control {
  UP,
  LEFT,
  RIGHT,
  DOWN,
  NOTE_UP,
  NOTE_LEFT,
  NOTE_RIGHT,
  NOTE_DOWN,
  RESET,
  ACCEPT,
  BACK,
  PAUSE,
  CHEAT,
  SWITCHMOD
};

class Device : public EnumValue {
 public:
  static Ref<Device> Keys() { return value<Device>(0); }
  static Ref<Device> Gamepad(int id) { return value<Device>(1, id); }  // id -1: any gamepad
};

// Which player's keys a set of controls uses.
class KeyboardScheme : public EnumValue {
 public:
  static Ref<KeyboardScheme> Solo() { return value<KeyboardScheme>(0); }  // both players' keys
  static Ref<KeyboardScheme> Duo(bool first) { return value<KeyboardScheme>(1, first); }
  static Ref<KeyboardScheme> None() { return value<KeyboardScheme>(2); }
  static Ref<KeyboardScheme> Custom() { return value<KeyboardScheme>(3); }  // merged from several schemes
};

}  // namespace jivo::backend::system
