/*
 * Event data for focus changes: a related object and the key state. construct() fills the fields,
 * and clone() hands them to a new event.
 */
#pragma once

#include "openfl/events/Event.h"

namespace openfl::display {
// A declaration is enough here, as the class is only used through Ref.
class InteractiveObject;
}

namespace openfl::events {

class FocusEvent : public Event {
 public:
  static inline const String FOCUS_IN = "focusIn";
  static inline const String FOCUS_OUT = "focusOut";
  static inline const String KEY_FOCUS_CHANGE = "keyFocusChange";
  static inline const String MOUSE_FOCUS_CHANGE = "mouseFocusChange";

  Ref<display::InteractiveObject> relatedObject;
  bool shiftKey = false;
  int keyCode = 0;

  void construct(const String& type, bool bubbles = false, bool cancelable = false,
                 const Ref<display::InteractiveObject>& relatedObject = nullptr, bool shiftKey = false,
                 int keyCode = 0) {
    Event::construct(type, bubbles, cancelable);
    this->relatedObject = relatedObject;
    this->shiftKey = shiftKey;
    this->keyCode = keyCode;
  }
  // Names each field; one that is added to construct() must be added here too, or copies lose it.
  Ref<Event> clone() override { return make<FocusEvent>(type, bubbles, cancelable, relatedObject, shiftKey, keyCode); }
};

}  // namespace openfl::events
