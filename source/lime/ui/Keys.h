// What a key means: the letter or sign that is on it, in the layout that is on now.
#pragma once

#include <cstdint>
#include <functional>

#include "runtime/String.h"

struct SDL_Keysym;

namespace lime::ui {

// X11's symbol on a key, by X11's number of that key, without or with Shift; 0 for none.
using Symbols = std::function<uint32_t(int, bool)>;

// One of KeyCode. Without symbols it is as SDL sees it.
int keyOf(const SDL_Keysym& key, const Symbols& symbols);
// The sign that was typed when the key went down last, such as "-" on a French 6 or "+" on a Swiss 1 with Shift. 0 for
// none.
int signOn(int key);
// As it stands on the key: "Ö".
String nameOf(int key);

}  // namespace lime::ui
