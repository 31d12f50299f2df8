// Maps keys to the characters that are printed on them in the current keyboard layout.
#pragma once

#include <cstdint>
#include <functional>

#include "runtime/String.h"

struct SDL_Keysym;

namespace lime::ui {

// Returns the X11 symbol (keysym) of an X11 keycode, without or with Shift; 0 if there is none.
using Symbols = std::function<uint32_t(int, bool)>;

// Returns the KeyCode of a pressed or released key. If "symbols" is null, uses the layout that SDL knows.
int keyOf(const SDL_Keysym& key, const Symbols& symbols);
// Returns the character that the key types without Shift, such as "-" for the key 6 of the French layout. Exception:
// "+" if the key's last press was with Shift and typed "+" (key 1 of the Swiss layout). Returns 0 if the key was never
// pressed.
int characterOn(int key);
// Name of the key for the player, such as "Ö".
String nameOf(int key);

}  // namespace lime::ui
