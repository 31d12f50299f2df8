#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting {

// One object for each class of events, until the next state: sending one costs no memory.
class EventManager : public Object {
 public:
  static inline Array<Ref<events::CancellableEvent>> eventValues = Array<Ref<events::CancellableEvent>>::make();
  static inline Array<Ref<Class>> eventKey = Array<Ref<Class>>::make();

  static void init();
  static Ref<events::CancellableEvent> get(Class* type);
  template <class Event>
  HIDDEN static Ref<Event> get() {
    return static_cast<Event*>(get(classOf<Event>()).get());
  }
  static void onStateSwitch(const Value&) { reset(); }
  static void reset();
};

}  // namespace jivo::backend::scripting
