// Singly linked list of objects, for frequent insertion and removal.
#pragma once

#include "flixel/FlxObject.h"

namespace flixel::system {

class FlxLinkedList : public Object {
 public:
  using Self = FlxLinkedList;
  void construct() {}
  Ref<FlxObject> object;
  Ref<FlxLinkedList> next;
  bool exists = true;

  // recycle() returns a node from a pool; destroy() puts the node and all nodes after it back into the pool.
  static Ref<FlxLinkedList> recycle();
  virtual void destroy();

 private:
  static inline std::vector<Ref<FlxLinkedList>> free_;
};

}  // namespace flixel::system
