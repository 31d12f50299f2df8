#pragma once

#include "openfl/events/Event.h"
#include "runtime/runtime.h"

namespace openfl::events {

// Listeners run by priority, the highest first, then in the order in which they were added. One that
// throws is reported and doesn't keep the next from running.
class EventDispatcher : public Object {
 public:
  void construct() {}
  virtual void addEventListener(const String& type, const Function& listener, bool useCapture = false, int priority = 0,
                                bool useWeakReference = false);
  virtual void removeEventListener(const String& type, const Function& listener, bool useCapture = false);
  virtual bool hasEventListener(const String& type);
  virtual bool willTrigger(const String& type) { return hasEventListener(type); }
  // False when a listener prevented the default.
  virtual bool dispatchEvent(Event* event);
  HIDDEN void removeIf(const Function& goes);  // those for which it returns true

 protected:
  // Runs this object's own listeners of the event, those for the capturing phase or the others.
  void callListeners(Event* event, bool capture = false);

 private:
  struct Listener {
    String type;
    Function function;
    bool capture = false;
    int priority = 0;
    bool operator==(const Listener& other) const {
      return capture == other.capture && type == other.type && function == other.function;
    }
  };
  struct Listeners;
  std::vector<Listener>& mutableListeners();
  void trace(Tracer& tracer);
  // Shared with the dispatches that are walking it; whoever changes it meanwhile takes a copy.
  Ref<Listeners> listeners_;
};

}  // namespace openfl::events
