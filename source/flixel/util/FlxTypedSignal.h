// A signal: a list of listeners, which are called in the order in which they were added.
//
// Listeners may be added and removed during dispatch(): removed listeners aren't called any more, new listeners are
// called from the next dispatch() on.
#pragma once

#include "runtime/runtime.h"

namespace flixel::util {

class FlxTypedSignal : public Object {
 public:
  void add(const Function& listener) { insert(listener, false); }
  void addOnce(const Function& listener) { insert(listener, true); }
  void remove(const Function& listener);
  bool has(const Function& listener) const;
  void removeAll();
  void destroy() { removeAll(); }
  // Calls the listeners. Trailing null arguments are omitted, except for parameters that a listener requires.
  void dispatch(const Value& a = {}, const Value& b = {}, const Value& c = {}, const Value& d = {});
  HIDDEN bool empty() const { return listeners_.empty(); }
  HIDDEN Array<Function> permanentListeners() const;  // without the listeners of addOnce()
  HIDDEN void removeIf(const Function& predicate);    // removes the listeners for which "predicate" returns true

 private:
  void insert(const Function& listener, bool once);
  void tidy();
  std::vector<Function> listeners_;  // null: removed during dispatch()
  std::vector<bool> once_;
  int running_ = 0;
};

}  // namespace flixel::util
