/*
 * Turns what SDL reports about the monitors into plain objects. Each call of getDisplay() takes a
 * new snapshot, so a display returned earlier doesn't follow later changes of the desktop.
 */
#include "lime/system/Display.h"

#include <SDL2/SDL.h>

#include "lime/system/System.h"

namespace lime::system {
namespace {

Record record(const SDL_Rect& area) { return {{"x", area.x}, {"y", area.y}, {"width", area.w}, {"height", area.h}}; }
Ref<DisplayMode> modeOf(const SDL_DisplayMode& mode) { return make<DisplayMode>(mode.w, mode.h, mode.refresh_rate); }

}  // namespace

// Gives, for example, "1920x1080 @60".
String DisplayMode::toString() {
  return Value(width).toString() + "x" + Value(height).toString() + " @" + Value(refreshRate).toString();
}

// SDL returns a negative code on failure; as 0, it makes getDisplay() reject every id.
int System::get_numDisplays() { return std::max(SDL_GetNumVideoDisplays(), 0); }

Ref<Display> System::getDisplay(int id) {
  if (id < 0 || id >= get_numDisplays()) return nullptr;
  auto display = make<Display>();
  display->id = id;
  const char* name = SDL_GetDisplayName(id);
  display->name = name ? name : "";
  SDL_Rect area{}, usable{};
  SDL_GetDisplayBounds(id, &area);
  // Without a known usable area, the whole monitor counts as usable.
  if (SDL_GetDisplayUsableBounds(id, &usable) != 0) usable = area;
  display->bounds = record(area);
  display->safeArea = record(usable);
  float dpi = 0;
  // Asks only for the diagonal density; the two null pointers skip the horizontal and vertical
  // ones.
  if (SDL_GetDisplayDPI(id, &dpi, nullptr, nullptr) == 0) display->dpi = dpi;
  SDL_DisplayMode mode{};
  if (SDL_GetCurrentDisplayMode(id, &mode) == 0) display->currentMode = modeOf(mode);
  display->supportedModes = Array<Ref<DisplayMode>>::make();
  // A negative count, SDL's error result, skips the loop and leaves the list empty rather than
  // null.
  for (int i = 0, count = SDL_GetNumDisplayModes(id); i < count; ++i)
    if (SDL_GetDisplayMode(id, i, &mode) == 0) display->supportedModes.push(modeOf(mode));
  return display;
}

}  // namespace lime::system
