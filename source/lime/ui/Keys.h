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
// The character that the key types without Shift, as of its last press: "-" for the French 6. Exception: "+" if the key
// was pressed with Shift and types "+" that way (Swiss 1). 0 if unknown.
int characterOn(int key);
// Name of the key for the player, such as "Ö".
String nameOf(int key);

}  // namespace lime::ui
