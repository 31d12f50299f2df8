/*
 * Translates between the window's key codes and the codes in Keyboard, and finds the characters,
 * names and locations that go with them. Two tables, rows for consecutive codes and special for
 * single keys, are searched in both directions, rows first. A key in neither keeps its own code,
 * marked with kOther where that would clash. secondCodeOf and nameOf first go back to the window's
 * code, which they hand to lime, while characterOf works on Keyboard codes alone.
 */
#include "openfl/ui/Keyboard.h"

#include <algorithm>
#include <string_view>

#include "lime/ui/KeyCode.h"
#include "lime/ui/Keys.h"

namespace openfl::ui {

using lime::ui::KeyCode;

namespace {

struct Pair {
  int window, code;
};
// The order matters, because a search by code takes the first match: CONTROL turns back into
// LEFT_CTRL, and EQUAL into "=" rather than "+".
constexpr Pair special[] = {{KeyCode::BACKSPACE, Keyboard::BACKSPACE},
                            {KeyCode::TAB, Keyboard::TAB},
                            {KeyCode::RETURN, Keyboard::ENTER},
                            {KeyCode::ESCAPE, Keyboard::ESCAPE},
                            {KeyCode::SPACE, Keyboard::SPACE},
                            {KeyCode::DELETE, Keyboard::DELETE},
                            {KeyCode::CAPS_LOCK, Keyboard::CAPS_LOCK},
                            {KeyCode::PAUSE, Keyboard::BREAK},
                            {KeyCode::INSERT, Keyboard::INSERT},
                            {KeyCode::HOME, Keyboard::HOME},
                            {KeyCode::PAGE_UP, Keyboard::PAGE_UP},
                            {KeyCode::END, Keyboard::END},
                            {KeyCode::PAGE_DOWN, Keyboard::PAGE_DOWN},
                            {KeyCode::RIGHT, Keyboard::RIGHT},
                            {KeyCode::LEFT, Keyboard::LEFT},
                            {KeyCode::DOWN, Keyboard::DOWN},
                            {KeyCode::UP, Keyboard::UP},
                            {KeyCode::NUM_LOCK, Keyboard::NUMLOCK},
                            {KeyCode::NUMPAD_DIVIDE, Keyboard::NUMPAD_DIVIDE},
                            {KeyCode::NUMPAD_MULTIPLY, Keyboard::NUMPAD_MULTIPLY},
                            {KeyCode::NUMPAD_MINUS, Keyboard::NUMPAD_SUBTRACT},
                            {KeyCode::NUMPAD_PLUS, Keyboard::NUMPAD_ADD},
                            {KeyCode::NUMPAD_ENTER, Keyboard::NUMPAD_ENTER},
                            {KeyCode::NUMPAD_0, Keyboard::NUMPAD_0},
                            {KeyCode::NUMPAD_PERIOD, Keyboard::NUMPAD_DECIMAL},
                            {KeyCode::LEFT_CTRL, Keyboard::CONTROL},
                            {KeyCode::RIGHT_CTRL, Keyboard::CONTROL},
                            {KeyCode::LEFT_SHIFT, Keyboard::SHIFT},
                            {KeyCode::RIGHT_SHIFT, Keyboard::SHIFT},
                            {KeyCode::LEFT_ALT, Keyboard::ALTERNATE},
                            {KeyCode::RIGHT_ALT, Keyboard::ALTERNATE},
                            {KeyCode::LEFT_META, Keyboard::COMMAND},
                            {KeyCode::RIGHT_META, Keyboard::COMMAND},
                            {';', Keyboard::SEMICOLON},
                            {'=', Keyboard::EQUAL},
                            {'+', Keyboard::EQUAL},  // for keyboard layouts with a "+" key but no "=" key
                            {',', Keyboard::COMMA},
                            {'-', Keyboard::MINUS},
                            {'.', Keyboard::PERIOD},
                            {'/', Keyboard::SLASH},
                            {'`', Keyboard::BACKQUOTE},
                            {'[', Keyboard::LEFTBRACKET},
                            {'\\', Keyboard::BACKSLASH},
                            {']', Keyboard::RIGHTBRACKET},
                            {'\'', Keyboard::QUOTE}};

// Keys whose codes are consecutive in both KeyCode and Keyboard.
constexpr struct {
  // The key window + i has the code code + i for each i below count: F12, eleven after F1, gets
  // 112 + 11 = 123.
  int window, code, count;
} rows[] = {{'a', Keyboard::A, 26},
            {'0', Keyboard::NUMBER_0, 10},
            {KeyCode::F1, Keyboard::F1, 12},
            {KeyCode::NUMPAD_1, Keyboard::NUMPAD_1, 9}};

constexpr int kOther = 1 << 24;  // added to a key's code if another key has the same code; above all character codes

}  // namespace

int Keyboard::fromWindowKey(int key) {
  // "c" is 99, so it gets 99 - 97 + 65 = 67, which is C.
  for (const auto& [window, code, count] : rows)
    if (key >= window && key < window + count) return key - window + code;
  for (const Pair& pair : special)
    if (pair.window == key) return pair.code;
  // The code of any other key is its character. If a special key has the same code, kOther is added: "#" is 35, and so
  // is End.
  const auto isTaken = [key](const Pair& pair) { return pair.code == key; };
  // F12 needs its own test because it is in rows, not in special, and its code 123 is also "{".
  // The codes of F1 to F11 are those of "p" to "z", which rows has already handled. "#" becomes
  // 16777216 + 35 = 16777251.
  return key == F12 || std::ranges::any_of(special, isTaken) ? key | kOther : key;
}

static int toWindowKey(int key) {
  for (const auto& [window, code, count] : rows)
    if (key >= code && key < code + count) return key - code + window;
  for (const Pair& pair : special)
    if (pair.code == key) return pair.window;
  // Removes the mark, so 16777251 is "#" again. A code below SPACE that is in neither table, such
  // as NUMPAD, gives 0 for "no key".
  return key > Keyboard::SPACE ? key & ~kOther : 0;
}

int Keyboard::secondCodeOf(int code) {
  // NUMBER_6 becomes the key "6"; if characterOn answers "-", fromWindowKey makes it MINUS. A
  // character that leads back to the same code is no second code.
  const int character = lime::ui::characterOn(toWindowKey(code)), other = character ? fromWindowKey(character) : 0;
  return other == code ? 0 : other;
}

String Keyboard::nameOf(int code) {
  const int key = toWindowKey(code);
  return key ? lime::ui::nameOf(key) : nullptr;
}

// Needs the window's key, not a Keyboard code: fromWindowKey gives both Ctrl keys the code
// CONTROL, so the side is lost after the conversion.
int Keyboard::locationOf(int key) {
  switch (key) {
    case KeyCode::LEFT_CTRL:
    case KeyCode::LEFT_SHIFT:
    case KeyCode::LEFT_ALT:
    case KeyCode::LEFT_META: return KeyLocation::LEFT;
    case KeyCode::RIGHT_CTRL:
    case KeyCode::RIGHT_SHIFT:
    case KeyCode::RIGHT_ALT:
    case KeyCode::RIGHT_META: return KeyLocation::RIGHT;
    default:
      return key >= KeyCode::NUMPAD_DIVIDE && key <= KeyCode::NUMPAD_PERIOD ? KeyLocation::NUM_PAD
                                                                            : KeyLocation::STANDARD;
  }
}

int Keyboard::characterOf(int code, bool shift) {
  // Shift and Caps Lock cancel each other out: with both, A gives "a".
  if (code >= A && code <= Z) return shift != capsLock ? code : code - A + 'a';
  // The digit is the index into the string: 6 with Shift gives "^".
  if (code >= NUMBER_0 && code <= NUMBER_9) return shift ? ")!@#$%^&*("[code - NUMBER_0] : code;
  if (code >= NUMPAD_0 && code <= NUMPAD_9) return code - NUMPAD_0 + '0';
  if (code == BACKSPACE || code == TAB || code == ENTER || code == ESCAPE || code == SPACE) return code;
  // Must come before the range test below, which would turn 108 into 108 - 106 + 42 = 44, a comma.
  if (code == NUMPAD_ENTER) return ENTER;
  if (code == DELETE) return 127;
  // The codes 106 to 111 follow the ASCII order from "*" to "/", so NUMPAD_SUBTRACT, 109, gives
  // 45, which is "-".
  if (code >= NUMPAD_MULTIPLY && code <= NUMPAD_DIVIDE) return code - NUMPAD_MULTIPLY + '*';
  // Each plain character is followed by the one that the same key types with Shift.
  constexpr std::string_view shifted = ";:=+,<-_.>/?`~[{\\|]}'\"";
  for (const Pair& pair : special) {
    // Larger key codes must be skipped, since the cast to char would cut them down to an unrelated
    // character.
    if (pair.code != code || pair.window >= 128) continue;
    const size_t at = shifted.find(static_cast<char>(pair.window));
    // EQUAL ends here with its first pair: "=" is at 2 and "+" at 3. The later "+" pair would
    // yield "," with Shift.
    if (at != shifted.npos) return shifted[at + (shift ? 1 : 0)];
  }
  return 0;
}

}  // namespace openfl::ui
