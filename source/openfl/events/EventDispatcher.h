#pragma once

#include "openfl/events/Event.h"
#include "runtime/runtime.h"

namespace openfl::events {

// Base class of objects that send events to listeners. Listeners are called by priority, the highest first, then in the
// order in which they were added. If a listener throws, the error is reported, and the next listeners are called. But
// if a script has dispatched the event, its dispatchEvent() call throws the error.
class EventDispatcher : public Object {
 public:
  void construct() {}
  virtual void addEventListener(const String& type, const Function& listener, bool useCapture = false, int priority = 0,
                                bool useWeakReference = false);
  virtual void removeEventListener(const String& type, const Function& listener, bool useCapture = false);
  virtual bool hasEventListener(const String& type);
  virtual bool willTrigger(const String& type) { return hasEventListener(type); }
  // False if a listener has called preventDefault().
  virtual bool dispatchEvent(Event* event);
  HIDDEN void removeIf(const Function& goes);  // removes the listeners for which "goes" returns true

 protected:
  // Calls this object's listeners for the event. If "capture" is true, only the listeners for the capturing phase; else
  // only the other listeners.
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
  // Copy on write: a dispatch keeps a reference to the list that it iterates over, so a listener that changes the list
  // changes a copy.
  Ref<Listeners> listeners_;
};

}  // namespace openfl::events
