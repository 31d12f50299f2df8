// Walks a list that its members change meanwhile: they may remove themselves and others, add new ones (whose
// turn is the next time), or put another list in its place, which ends the walk. Allocates only while it grows.
#pragma once

#include <vector>

#include "runtime/Array.h"

namespace flixel::util {

template <class T>
class ChangingList {
 public:
  template <class Visit>
  void walk(const Array<Ref<T>>& list, Visit visit) {
    // Taken out while in use, so that a walk within a walk has one of its own.
    std::vector<Ref<T>> items = std::move(spare_);
    items.clear();
    for (Ref<T> item : list)
      if (item) items.push_back(std::move(item));
    const Array<Ref<T>> walked = list;
    for (Ref<T>& item : items) {
      if (!(list == walked)) break;
      visit(item);
    }
    items.clear();
    spare_ = std::move(items);
  }

 private:
  std::vector<Ref<T>> spare_;
};

}  // namespace flixel::util
