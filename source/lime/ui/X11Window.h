// Mods shake and stretch the window in every frame. SDL waits for the window manager's answer each time,
// which takes longer than a frame; here nobody waits. False where that can't be: then SDL has to do it.
#pragma once

#include <cstdint>

#include "lime/ui/Keys.h"

struct SDL_Window;

namespace lime::ui {

bool moveAtOnce(SDL_Window* window, int x, int y);
bool resizeAtOnce(SDL_Window* window, int width, int height);

// Also when the window manager did it, of which SDL tells nothing.
bool fillsScreen(SDL_Window* window);

// What other programs call the window; 0 where there is no X11.
uint32_t x11Id(SDL_Window* window);
// The window of that process, a dialog of ours, stays in front of the owner. Waits until it is there.
void keepInFront(int process, uint32_t owner);

// Of the layout that is on now, which SDL notices only where it comes with a new map. Null where there is no X11.
Symbols symbolsOn(SDL_Window* window);

// The program can't outlive the server, but it is called before it ends.
void onServerGone(void (*leave)());

}  // namespace lime::ui
