// A signal. Calls its listeners in order of priority, highest first; with equal priority, in the order in which they
// were added. A comment beside each event names its arguments.
//
//   window->onKeyDown->add(Function(this, &Stage::onKeyDown));
//
// Listeners may add and remove listeners, also themselves, during a dispatch. Added listeners are called from the next
// dispatch on.
#pragma once

#include "runtime/runtime.h"

namespace lime::app {

class Event : public Object {
 public:
  using Self = Event;
  PROPERTY(bool, canceled) = false;  // whether a listener cancelled the last dispatch

  void construct() {}
  void add(const Function& listener, bool once = false, int priority = 0);
  void remove(const Function& listener);
  void removeAll();
  bool has(const Function& listener) const;
  // For listeners: skips the remaining listeners, and cancels what the event announces.
  void cancel() { canceled = true; }
  bool set_canceled(bool value);
  void dispatch(const Value& a = {}, const Value& b = {}, const Value& c = {}, const Value& d = {});

  HIDDEN bool isEmpty() const noexcept { return listeners_.empty(); }
  HIDDEN Function takeFirst();                 // removes and returns the first listener, or null
  HIDDEN void removeIf(const Function& goes);  // removes the listeners for which "goes" returns true
  HIDDEN void trace(Tracer& tracer);

 private:
  struct Listener {
    Function function;
    int priority;
    bool once;
    uint32_t number;
  };
  // A running dispatch. add() and erase() adjust its index "next".
  struct Walk {
    size_t next;
    uint32_t limit;
    Walk* outer;
    bool canceled = false;  // separate for each dispatch: a listener may dispatch the same event again
  };
  void erase(size_t index);
  std::vector<Listener> listeners_;
  Walk* walk_ = nullptr;
  uint32_t added_ = 0;
};

}  // namespace lime::app
