/*
 * Event that carries two flags about full screen mode. Both are plain copies of what construct()
 * was given.
 */
#pragma once

#include "openfl/events/Event.h"

namespace openfl::events {

class FullScreenEvent : public Event {
 public:
  static inline const String FULL_SCREEN = "fullScreen";
  static inline const String FULL_SCREEN_INTERACTIVE_ACCEPTED = "fullScreenInteractiveAccepted";

  bool fullScreen = false;
  bool interactive = false;

  void construct(const String& type, bool bubbles = false, bool cancelable = false, bool fullScreen = false,
                 bool interactive = false) {
    Event::construct(type, bubbles, cancelable);
    this->fullScreen = fullScreen;
    this->interactive = interactive;
  }
  // The two flags are adjacent bools, so the compiler wouldn't notice if their order differed from
  // that in construct().
  Ref<Event> clone() override { return make<FullScreenEvent>(type, bubbles, cancelable, fullScreen, interactive); }
};

}  // namespace openfl::events
