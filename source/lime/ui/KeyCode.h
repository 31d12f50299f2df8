// Key codes in the current keyboard layout: a printable key has the code of its character, any other key its scancode
// with bit 30 set.
#pragma once

#include "runtime/Annotations.h"

namespace lime::ui {

struct KeyCode : Abstract {
  // These keys have ASCII control characters, so their codes are small numbers without bit 30.
  static constexpr int UNKNOWN = 0, BACKSPACE = 8, TAB = 9, RETURN = 13, ESCAPE = 27, SPACE = 32;
  static constexpr int DELETE = 127;
  static constexpr int NUMBER_0 = '0', NUMBER_1 = '1', NUMBER_2 = '2', NUMBER_3 = '3', NUMBER_4 = '4';
  static constexpr int NUMBER_5 = '5', NUMBER_6 = '6', NUMBER_7 = '7', NUMBER_8 = '8', NUMBER_9 = '9';
  // Letters have the code of the lowercase character, with or without Shift: A is 97, not 65.
  static constexpr int A = 'a', B = 'b', C = 'c', D = 'd', E = 'e', F = 'f', G = 'g', H = 'h', I = 'i', J = 'j';
  static constexpr int K = 'k', L = 'l', M = 'm', N = 'n', O = 'o', P = 'p', Q = 'q', R = 'r', S = 's', T = 't';
  static constexpr int U = 'u', V = 'v', W = 'w', X = 'x', Y = 'y', Z = 'z';
  // The scancode is 0x39; with bit 30 (0x40000000) it becomes 0x40000039. The codes below are
  // formed the same way.
  static constexpr int CAPS_LOCK = 0x40000039;
  static constexpr int F1 = 0x4000003A, F2 = 0x4000003B, F3 = 0x4000003C, F4 = 0x4000003D;
  static constexpr int F5 = 0x4000003E, F6 = 0x4000003F, F7 = 0x40000040, F8 = 0x40000041;
  static constexpr int F9 = 0x40000042, F10 = 0x40000043, F11 = 0x40000044, F12 = 0x40000045;
  static constexpr int PRINT_SCREEN = 0x40000046, SCROLL_LOCK = 0x40000047, PAUSE = 0x40000048;
  static constexpr int INSERT = 0x40000049, HOME = 0x4000004A, PAGE_UP = 0x4000004B;
  // The gap at 0x4000004C belongs to the Delete key, which has the character code 127 instead.
  static constexpr int END = 0x4000004D, PAGE_DOWN = 0x4000004E;
  static constexpr int RIGHT = 0x4000004F, LEFT = 0x40000050, DOWN = 0x40000051, UP = 0x40000052;
  static constexpr int NUM_LOCK = 0x40000053, NUMPAD_DIVIDE = 0x40000054, NUMPAD_MULTIPLY = 0x40000055;
  static constexpr int NUMPAD_MINUS = 0x40000056, NUMPAD_PLUS = 0x40000057, NUMPAD_ENTER = 0x40000058;
  // The digits run from 1 to 9 and 0 follows 9, so NUMPAD_1 + n - 1 is right only for n from 1 to
  // 9.
  static constexpr int NUMPAD_1 = 0x40000059, NUMPAD_2 = 0x4000005A, NUMPAD_3 = 0x4000005B;
  static constexpr int NUMPAD_4 = 0x4000005C, NUMPAD_5 = 0x4000005D, NUMPAD_6 = 0x4000005E;
  static constexpr int NUMPAD_7 = 0x4000005F, NUMPAD_8 = 0x40000060, NUMPAD_9 = 0x40000061;
  static constexpr int NUMPAD_0 = 0x40000062, NUMPAD_PERIOD = 0x40000063, APPLICATION = 0x40000065;
  // The four left keys come first, then the right ones in the same order: a right key is its left
  // key plus 4.
  static constexpr int LEFT_CTRL = 0x400000E0, LEFT_SHIFT = 0x400000E1, LEFT_ALT = 0x400000E2;
  static constexpr int LEFT_META = 0x400000E3, RIGHT_CTRL = 0x400000E4, RIGHT_SHIFT = 0x400000E5;
  static constexpr int RIGHT_ALT = 0x400000E6, RIGHT_META = 0x400000E7;
};

// Bit flags.
struct KeyModifier : Abstract {
  // The values equal SDL's modifier bits and must stay so, because Window dispatches SDL's number
  // unchanged. Left Ctrl with left Shift gives 0x0041.
  static constexpr int NONE = 0;
  static constexpr int LEFT_SHIFT = 0x0001, RIGHT_SHIFT = 0x0002;
  static constexpr int LEFT_CTRL = 0x0040, RIGHT_CTRL = 0x0080;
  static constexpr int LEFT_ALT = 0x0100, RIGHT_ALT = 0x0200;
  static constexpr int LEFT_META = 0x0400, RIGHT_META = 0x0800;
  // The lock bits are set while a lock is on, so test modifiers with "&" and not with "==".
  static constexpr int NUM_LOCK = 0x1000, CAPS_LOCK = 0x2000, MODE = 0x4000;
  // Masks for either side: CTRL is 0x00C0, so "modifier & CTRL" is nonzero if the left, the right
  // or both are held.
  static constexpr int SHIFT = LEFT_SHIFT | RIGHT_SHIFT, CTRL = LEFT_CTRL | RIGHT_CTRL;
  static constexpr int ALT = LEFT_ALT | RIGHT_ALT, META = LEFT_META | RIGHT_META;
};

}  // namespace lime::ui
