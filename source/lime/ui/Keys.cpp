#include "lime/ui/Keys.h"

#include <SDL2/SDL_keyboard.h>
#include <xkbcommon/xkbcommon.h>

#include <algorithm>
#include <map>
#include <string_view>

namespace lime::ui {
namespace {

constexpr int kGreek = 0x370;  // start of Unicode's Greek block; all other non-Latin alphabets follow it

// The characters of the US layout, in the order of SDL's scancodes and of X11's keycodes.
constexpr std::string_view kCharactersByScancode = "abcdefghijklmnopqrstuvwxyz1234567890\r\x1b\b\t -=[]\\\\;'`,./";
constexpr std::string_view kCharactersByKeycode =
    "1234567890-=\b\tqwertyuiop[]\r\x1f"
    "asdfghjkl;'`\x1f\\zxcvbnm,./";
constexpr int kFirstScancode = SDL_SCANCODE_A, kFirstKeycode = 10;

std::map<int, int> charactersByKey;  // the character on each key, by KeyCode

// Returns the character that an X11 symbol types. Dead keys count as the accent printed on them.
int characterOf(uint32_t symbol) {
  constexpr std::u16string_view kAccents = u"`´^~¯˘˙¨°˝ˇ¸˛";
  const uint32_t accent = symbol - XKB_KEY_dead_grave;
  return accent < kAccents.size() ? kAccents[accent] : static_cast<int>(xkb_keysym_to_utf32(symbol));
}

}  // namespace

// Layouts without Latin letters (Greek, Cyrillic) count as the US layout, so that Ctrl+C and the keys for playing work.
// The keys 0 to 9 count as digits even if typing a digit needs Shift (French), unless the digit is on another key: in
// the Hungarian layout, 0 is to the left of 1, and the key that is 0 in the US layout is "ö".
int keyOf(const SDL_Keysym& key, const Symbols& symbols) {
  const auto place = static_cast<size_t>(key.scancode - kFirstScancode);
  const char american = key.scancode == SDL_SCANCODE_NONUSBACKSLASH ? '<'
                        : place < kCharactersByScancode.size()      ? kCharactersByScancode[place]
                                                                    : 0;
  if (american <= ' ') return key.sym;
  const auto on = [&](char wanted, bool shift = false) {
    const size_t at = kCharactersByKeycode.find(wanted);
    return symbols && at != kCharactersByKeycode.npos
               ? characterOf(symbols(kFirstKeycode + static_cast<int>(at), shift))
               : 0;
  };
  int character = on(american);
  if (!character && !(key.sym & SDLK_SCANCODE_MASK)) character = key.sym;
  if (character >= kGreek || on('a') >= kGreek) character = american;
  const bool needsShift = american >= '0' && american <= '9' &&
                          std::ranges::none_of(kCharactersByKeycode, [&](char other) { return on(other) == american; });
  const int code = needsShift ? american : character ? character : SDL_SCANCODE_TO_KEYCODE(key.scancode);
  // "+" raises the volume, so it must also be recognised on layouts where it needs Shift.
  charactersByKey[code] = key.mod & KMOD_SHIFT && on(american, true) == '+' ? '+' : character;
  return code;
}

int characterOn(int key) {
  const auto known = charactersByKey.find(key);
  return known == charactersByKey.end() ? 0 : known->second;
}

String nameOf(int key) { return String(SDL_GetKeyName(key)).toUpperCase(); }

}  // namespace lime::ui
