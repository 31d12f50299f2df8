/*
 * Event that carries a string, which construct() stores and clone() passes on.
 */
#pragma once

#include "openfl/events/Event.h"

namespace openfl::events {

class TextEvent : public Event {
 public:
  static inline const String LINK = "link";
  static inline const String TEXT_INPUT = "textInput";
  String text = ""_s;

  // The text is optional; an event made without it has an empty string, as in the field's
  // initializer.
  void construct(const String& type, bool bubbles = false, bool cancelable = false, const String& text = "") {
    Event::construct(type, bubbles, cancelable);
    this->text = text;
  }
  Ref<Event> clone() override { return make<TextEvent>(type, bubbles, cancelable, text); }
  String toString() override { return describe("TextEvent", {{"text", text}}); }
};

}  // namespace openfl::events
