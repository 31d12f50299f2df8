// A finger on a touch screen.
#pragma once

#include "lime/app/Event.h"

union SDL_Event;

namespace lime::ui {

class Touch : public Object {
 public:
  using Event = app::Event;
  // All events have one argument: (touch).
  static inline Ref<Event> onStart = make<Event>(), onMove = make<Event>(), onEnd = make<Event>(),
                           onCancel = make<Event>();

  int device = 0;
  int id = 0;
  double x = 0, y = 0;    // position in the window, from 0 (left, top) to 1 (right, bottom)
  double dx = 0, dy = 0;  // movement since the last event
  double pressure = 1;

  HIDDEN static bool handle(const SDL_Event& event);
};

}  // namespace lime::ui
