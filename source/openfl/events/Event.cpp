/*
 * Implements the creation, copying and printing of events; describe() does the formatting for
 * toString() of this class and of subclasses.
 */
#include "openfl/events/Event.h"

#include "openfl/events/EventDispatcher.h"

namespace openfl::events {

void Event::construct(const String& type, bool bubbles, bool cancelable) {
  this->type = type;
  this->bubbles = bubbles;
  this->cancelable = cancelable;
}

// The flags set by preventDefault() and the stop methods aren't copied, so the copy can be
// dispatched afresh.
Ref<Event> Event::clone() {
  Ref<Event> copy = make<Event>(type, bubbles, cancelable);
  copy->target = target;
  copy->currentTarget = currentTarget;
  copy->eventPhase = eventPhase;
  return copy;
}

String Event::toString() { return describe("Event", {}); }

String Event::describe(const char* className, std::initializer_list<std::pair<const char*, Value>> fields) const {
  String text = "["_s + className;
  const auto add = [&](const char* name, const Value& value) {
    // Only strings are quoted, as in [Event type="added" bubbles=true cancelable=false].
    text += " "_s + name + (value.isString() ? "=\""_s : "="_s) + value.toString() + (value.isString() ? "\""_s : ""_s);
  };
  add("type", type);
  add("bubbles", bubbles);
  add("cancelable", cancelable);
  for (const auto& [name, value] : fields) add(name, value);
  return text + "]"_s;
}

}  // namespace openfl::events
