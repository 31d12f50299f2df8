// A finger on a touch screen.
#pragma once

#include "lime/app/Event.h"

union SDL_Event;

namespace lime::ui {

class Touch : public Object {
 public:
  using Event = app::Event;
  // Arguments of each: (touch).
  static inline Ref<Event> onStart = make<Event>(), onMove = make<Event>(), onEnd = make<Event>(),
                           onCancel = make<Event>();

  int device = 0;
  int id = 0;
  double x = 0, y = 0;    // 0 to 1 over the window
  double dx = 0, dy = 0;  // since the last event
  double pressure = 1;

  HIDDEN static bool handle(const SDL_Event& event);
};

}  // namespace lime::ui
