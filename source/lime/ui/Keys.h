// What a key means: the letter or sign that is on it, in the layout that is on now.
#pragma once

#include <cstdint>
#include <functional>

#include "runtime/String.h"

struct SDL_Keysym;

namespace lime::ui {

// X11's symbol on a key, by X11's number of that key; 0 for none.
using Symbols = std::function<uint32_t(int)>;

// One of KeyCode. Without symbols it is as SDL sees it.
int keyOf(const SDL_Keysym& key, const Symbols& symbols);
// The sign on a number key that is typed without Shift, such as "-" on a French 6. 0 for none, and before the key was
// pressed.
int signOn(int number);
// As it stands on the key: "Ö".
String nameOf(int key);

}  // namespace lime::ui
