/*
 * Keeps the listeners of an object in one list for all event types, sorted by falling priority,
 * and calls the matching ones. The list is created with the first listener. A dispatch holds a
 * reference to the list it walks, and methods that change the list get it from mutableListeners(),
 * which copies it if it is being walked. Listeners can therefore add and remove listeners during a
 * dispatch.
 */
#include "openfl/events/EventDispatcher.h"

#include <algorithm>

#include "lime/utils/Contain.h"
#include "openfl/events/UncaughtErrorEvents.h"

namespace openfl::events {

struct EventDispatcher::Listeners final : Object {
  std::vector<Listener> all;
};

// Must be used for every change: editing a list while callListeners() walks it would invalidate
// the loop's iterators.
std::vector<EventDispatcher::Listener>& EventDispatcher::mutableListeners() {
  if (!listeners_) {
    listeners_ = make<Listeners>();
  } else if (listeners_->references() > 1) {
    const Ref<Listeners> walked = std::exchange(listeners_, make<Listeners>());
    listeners_->all = walked->all;
  }
  return listeners_->all;
}

void EventDispatcher::addEventListener(const String& type, const Function& listener, bool useCapture, int priority,
                                       bool) {
  if (!listener) return;
  const Listener added{type, listener, useCapture, priority};
  std::vector<Listener>& all = mutableListeners();
  // Adding an equal listener again changes nothing, so it is called once per event.
  if (std::find(all.begin(), all.end(), added) != all.end()) return;
  const auto before = [](int priority, const Listener& other) { return priority > other.priority; };
  // Inserts behind listeners of equal priority, which thus run in the order they were added. With
  // priorities 5, 0, 0, a new 5 goes to index 1 and a new 0 to the end.
  all.insert(std::upper_bound(all.begin(), all.end(), priority, before), added);
}

void EventDispatcher::removeEventListener(const String& type, const Function& listener, bool useCapture) {
  if (listeners_) std::erase(mutableListeners(), Listener{type, listener, useCapture});
}

void EventDispatcher::removeIf(const Function& goes) {
  if (listeners_) std::erase_if(mutableListeners(), [&](const Listener& one) { return goes(one.function).toBool(); });
}

// Counts listeners of both kinds, capturing or not.
bool EventDispatcher::hasEventListener(const String& type) {
  return listeners_ && std::any_of(listeners_->all.begin(), listeners_->all.end(),
                                   [&](const Listener& one) { return one.type == type; });
}

bool EventDispatcher::dispatchEvent(Event* event) {
  // Keeps the event alive until its result has been read, even if the caller holds no reference.
  const Ref<Event> held(event);
  held->target = this;
  held->eventPhase = EventPhase::AT_TARGET;
  callListeners(held);
  return !held->isDefaultPrevented();
}

void EventDispatcher::callListeners(Event* event, bool capture) {
  if (!listeners_) return;
  // A listener may drop the last other reference to this object.
  const Ref<EventDispatcher> self(this);
  // This second reference makes mutableListeners() copy. If A of A, B, C removes B, listeners_
  // becomes A, C while the loop still walks the old list; B is then looked up in the new one and
  // skipped. A listener added meanwhile is not called until the next dispatch.
  const Ref<Listeners> walked = listeners_;
  event->currentTarget = this;
  for (const Listener& listener : walked->all) {
    if (listener.capture != capture || !(listener.type == event->type)) continue;
    // Skips listeners that an earlier listener has removed.
    const auto& now = listeners_->all;
    if (listeners_.get() != walked.get() && std::find(now.begin(), now.end(), listener) == now.end()) continue;
    // After a reported error the loop goes on with the next listener; a rethrown one ends it.
    try {
      listener.function(Ref<Event>(event));
    } catch (...) {
      // If a script has dispatched the event, its dispatchEvent() call throws the error. Errors in events that the
      // engine has dispatched are reported as uncaught.
      if (lime::utils::scriptIsWaiting()) throw;
      UncaughtErrorEvents::report(currentErrorValue());
    }
    if (event->stoppedAtOnce()) break;
  }
}

void EventDispatcher::trace(Tracer& tracer) {
  if (!listeners_) return;
  for (const Listener& listener : listeners_->all) tracer(listener.function);
}

}  // namespace openfl::events
