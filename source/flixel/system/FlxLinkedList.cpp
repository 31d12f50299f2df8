#include "flixel/system/FlxLinkedList.h"

namespace flixel::system {

Ref<FlxLinkedList> FlxLinkedList::recycle() {
  if (free_.empty()) return make<FlxLinkedList>();
  Ref<FlxLinkedList> link = free_.back();
  free_.pop_back();
  link->exists = true;
  return link;
}

void FlxLinkedList::destroy() {
  constexpr size_t kMostFree = 1000;
  // A loop, because recursion would overflow the stack for a long list. If the list is circular, the loop ends when it
  // returns to the first node.
  for (Ref<FlxLinkedList> link = this; link && link->exists;) {
    link->exists = false;
    link->object = nullptr;
    Ref<FlxLinkedList> following = std::exchange(link->next, nullptr);
    if (free_.size() < kMostFree) free_.push_back(link);
    link = following;
  }
}

}  // namespace flixel::system
