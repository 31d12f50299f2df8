// A signal: listeners by priority, in order of adding among equals. One class serves all of them;
// what the arguments are stands beside each event.
//
//   window->onKeyDown->add(Function(this, &Stage::onKeyDown));
//
// Listeners may add and remove listeners, also themselves, while an event is dispatched: those that
// come new wait for the next time.
#pragma once

#include "runtime/runtime.h"

namespace lime::app {

class Event : public Object {
 public:
  bool canceled = false;  // by a listener of the last dispatch

  void construct() {}
  void add(const Function& listener, bool once = false, int priority = 0);
  void remove(const Function& listener);
  void removeAll();
  bool has(const Function& listener) const;
  // No further listener is called, and what the event announces doesn't happen.
  void cancel() { canceled = true; }
  void dispatch(const Value& a = {}, const Value& b = {}, const Value& c = {}, const Value& d = {});

  HIDDEN bool isEmpty() const noexcept { return listeners_.empty(); }
  HIDDEN Function takeFirst();                 // null when there is none
  HIDDEN void removeIf(const Function& goes);  // those for which it returns true
  HIDDEN void trace(Tracer& tracer);

 private:
  struct Listener {
    Function function;
    int priority;
    bool once;
    uint32_t number;
  };
  // A dispatch under way. Changes move its index along.
  struct Walk {
    size_t next;
    uint32_t limit;
    Walk* outer;
  };
  void erase(size_t index);
  std::vector<Listener> listeners_;
  Walk* walk_ = nullptr;
  uint32_t added_ = 0;
};

}  // namespace lime::app
