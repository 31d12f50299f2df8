// Mods shake and stretch the window in every frame. SDL waits for the window manager's answer each time,
// which takes longer than a frame; here nobody waits. False where that can't be: then SDL has to do it.
#pragma once

struct SDL_Window;

namespace lime::ui {

bool moveAtOnce(SDL_Window* window, int x, int y);
bool resizeAtOnce(SDL_Window* window, int width, int height);

}  // namespace lime::ui
