// A row of objects in which each knows the next: for those who take out and put in all the time.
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

  // From a pool, and back to it with all that follow.
  static Ref<FlxLinkedList> recycle();
  virtual void destroy();

 private:
  static inline std::vector<Ref<FlxLinkedList>> free_;
};

}  // namespace flixel::system
