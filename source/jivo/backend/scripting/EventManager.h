#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting {

// Event pool: reuses one object per class of events until the next state switch, so that sending an event allocates
// nothing. While that object is being delivered, get() returns a spare object.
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

 private:
  static Ref<events::CancellableEvent> create(Class* type);
  static inline std::vector<Ref<events::CancellableEvent>> spares_;
};

}  // namespace jivo::backend::scripting
