/*
 * Turns each SDL finger event into a new Touch and dispatches it as start, move or end; other
 * events return false. Listeners must follow a finger by its id, not by the object.
 */
#include "lime/ui/Touch.h"

#include <SDL2/SDL.h>

namespace lime::ui {

bool Touch::handle(const SDL_Event& event) {
  if (event.type < SDL_FINGERDOWN || event.type > SDL_FINGERMOTION) return false;
  const SDL_TouchFingerEvent& finger = event.tfinger;
  Ref<Touch> touch = make<Touch>();
  touch->device = static_cast<int>(finger.touchId);
  touch->id = static_cast<int>(finger.fingerId);
  touch->x = finger.x;
  touch->y = finger.y;
  touch->dx = finger.dx;
  touch->dy = finger.dy;
  touch->pressure = finger.pressure;
  (event.type == SDL_FINGERDOWN ? onStart : event.type == SDL_FINGERUP ? onEnd : onMove)->dispatch(touch);
  return true;
}

}  // namespace lime::ui
