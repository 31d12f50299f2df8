// A list of listeners that are called in the order in which they came.
//
// Listeners may be added and removed while it calls them: a removed one isn't called any more, a new
// one is called from the next time on.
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
  // Null arguments at the end only reach listeners that ask for so many.
  void dispatch(const Value& a = {}, const Value& b = {}, const Value& c = {}, const Value& d = {});
  HIDDEN bool empty() const { return listeners_.empty(); }
  HIDDEN void removeIf(const Function& goes);  // those for which it returns true

 private:
  void insert(const Function& listener, bool once);
  void tidy();
  std::vector<Function> listeners_;  // null: removed while they were called
  std::vector<bool> once_;
  int running_ = 0;
};

}  // namespace flixel::util
