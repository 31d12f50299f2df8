/*
 * Reads and writes the desktop's clipboard through SDL once its video part is initialised; until
 * then, reading gives null and writing changes nothing.
 */
#include "lime/system/Clipboard.h"

#include <SDL2/SDL.h>

#include <memory>

namespace lime::system {

String Clipboard::get_text() {
  if (!SDL_WasInit(SDL_INIT_VIDEO) || !SDL_HasClipboardText()) return {};
  std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
  return text ? String(text.get()) : String();
}

String Clipboard::set_text(const String& value) {
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(value.c_str());
  return value;
}

}  // namespace lime::system
