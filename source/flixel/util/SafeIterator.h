// Iterates over a snapshot of a list, so that members may be added and removed meanwhile: new members aren't visited,
// removed members still are. If the list is replaced by another list, the iteration ends. Allocates memory only when
// the list has grown.
#pragma once

#include <vector>

#include "runtime/Array.h"

namespace flixel::util {

template <class T>
class SafeIterator {
 public:
  template <class Visit>
  void walk(const Array<Ref<T>>& list, Visit visit) {
    // The buffer is moved out while it is in use, so that a nested iteration gets its own buffer.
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

  // Like walk(), but skips members that are started meanwhile, even if they were running before: their time begins with
  // the next update.
  template <class Visit>
  void update(const Array<Ref<T>>& list, Visit visit) {
    for (const Ref<T>& item : list)
      if (item) item->justStarted = false;
    walk(list, [&](const Ref<T>& item) {
      if (!item->justStarted) visit(item);
    });
  }

 private:
  std::vector<Ref<T>> spare_;
};

}  // namespace flixel::util
