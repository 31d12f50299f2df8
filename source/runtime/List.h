// A list that grows at both ends (deque).
#pragma once

#include "runtime/runtime.h"

// Wraps one array whose first item is the front of the list. push() and pop() both work at that
// end, so together they act as a stack, while add() with pop() gives a queue.
class List : public Object {
 public:
  using Self = List;
  PROPERTY_READER(int, length);
  int get_length() const { return items_.length(); }

  void add(const Value& item) { items_.push(item); }
  void push(const Value& item) { items_.unshift(item); }  // inserts at the front
  Value first() const { return items_.first(); }
  Value last() const { return items_.last(); }
  Value pop() { return items_.shift(); }  // removes the first item
  bool isEmpty() const { return items_.isEmpty(); }
  bool remove(const Value& item) { return items_.remove(item); }
  void clear() { items_.clear(); }
  Ref<Iterator> iterator() const { return items_.object()->iterator(); }
  String join(const String& separator) const { return items_.join(separator); }
  // Items 1, 2 and 3 give "{1, 2, 3}", an empty list "{}".
  String toString() override { return "{"_s + join(", "_s) + "}"_s; }

 private:
  Array<Value> items_ = Array<Value>::make();
};
