/*
 * Event that carries how much has been loaded and how much there is in total.
 */
#pragma once

#include "openfl/events/Event.h"

namespace openfl::events {

class ProgressEvent : public Event {
 public:
  static inline const String PROGRESS = "progress";
  static inline const String SOCKET_DATA = "socketData";

  // A double holds whole numbers exactly up to 2^53, so counts beyond the range of a 32-bit int
  // fit.
  double bytesLoaded = 0;
  double bytesTotal = 0;

  void construct(const String& type, bool bubbles = false, bool cancelable = false, double bytesLoaded = 0,
                 double bytesTotal = 0) {
    Event::construct(type, bubbles, cancelable);
    this->bytesLoaded = bytesLoaded;
    this->bytesTotal = bytesTotal;
  }
  Ref<Event> clone() override { return make<ProgressEvent>(type, bubbles, cancelable, bytesLoaded, bytesTotal); }
};

}  // namespace openfl::events
