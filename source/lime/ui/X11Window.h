// Direct calls to X11, for what SDL does too slowly or not at all.
#pragma once

#include <cstdint>

#include "lime/ui/Keys.h"

struct SDL_Window;

namespace lime::ui {

// Mods shake and stretch the window in every frame. SDL would wait for the window manager's answer each time, which
// takes longer than a frame; these functions don't wait. If they return false, the caller must use SDL.
bool moveAtOnce(SDL_Window* window, int x, int y);
bool resizeAtOnce(SDL_Window* window, int width, int height);

// Whether the window is fullscreen, also if the window manager has made it fullscreen, which SDL doesn't report.
bool fillsScreen(SDL_Window* window);

// The window's id for other programs; 0 without X11.
uint32_t x11Id(SDL_Window* window);
// Keeps the window of another process, such as a file dialog, in front of the owner. Waits until that window exists.
void keepInFront(int process, uint32_t owner);

// Returns the symbols of the current keyboard layout, or null without X11. SDL's own table isn't enough, because SDL
// doesn't notice all changes of the layout.
Symbols symbolsOn(SDL_Window* window);

// "leave" is called when the connection to the X server is lost. The program ends after that.
void onServerGone(void (*leave)());

}  // namespace lime::ui
