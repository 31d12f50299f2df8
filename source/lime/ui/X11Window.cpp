#include "lime/ui/X11Window.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_syswm.h>

namespace lime::ui {
namespace {

template <class Change>
bool change(SDL_Window* window, Change apply) {
  SDL_SysWMinfo info;
  SDL_VERSION(&info.version);
  if ((SDL_GetWindowFlags(window) & (SDL_WINDOW_FULLSCREEN | SDL_WINDOW_HIDDEN)) ||
      !SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11)
    return false;
  apply(info.info.x11.display, info.info.x11.window);
  XFlush(info.info.x11.display);
  return true;
}

}  // namespace

bool moveAtOnce(SDL_Window* window, int x, int y) {
  int top = 0, left = 0;  // of the frame, which is what the window manager places
  SDL_GetWindowBordersSize(window, &top, &left, nullptr, nullptr);
  return change(window, [=](Display* display, Window id) { XMoveWindow(display, id, x - left, y - top); });
}

bool resizeAtOnce(SDL_Window* window, int width, int height) {
  // Others have their size fixed, which only SDL can change.
  return (SDL_GetWindowFlags(window) & SDL_WINDOW_RESIZABLE) && change(window, [=](Display* display, Window id) {
    XResizeWindow(display, id, static_cast<unsigned>(width), static_cast<unsigned>(height));
  });
}

}  // namespace lime::ui
