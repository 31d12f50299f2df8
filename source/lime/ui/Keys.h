// Maps keys to the characters that are printed on them in the current keyboard layout.
#pragma once

#include <cstdint>
#include <functional>

#include "runtime/String.h"

struct SDL_Keysym;

namespace lime::ui {

// Returns the X11 symbol (keysym) of an X11 keycode, without or with Shift; 0 if there is none.
using Symbols = std::function<uint32_t(int, bool)>;

// Returns a KeyCode. If "symbols" is null, uses the layout that SDL knows.
int keyOf(const SDL_Keysym& key, const Symbols& symbols);
// The character that was on a key when it was last pressed, such as "-" on the French 6. If the key was pressed with
// Shift and types "+" then, like the Swiss 1, returns "+". 0 if there is none.
int characterOn(int key);
// Name of the key for the player, such as "Ö".
String nameOf(int key);

}  // namespace lime::ui
