/*
 * Keeps free bitmaps in a doubly linked list shared by the whole program. get() unlinks the first
 * bitmap that fits, or creates one, and put() links it in at the front and drops bitmaps from the
 * back beyond the limit.
 */
#include "flixel/util/FlxBitmapDataPool.h"

#include "openfl/geom/Rectangle.h"

namespace flixel::util {

// Callers pass a fresh Ref, because a reference to first_ or last_ would change to another node
// during the unlinking.
void FlxBitmapDataPool::take(const Ref<FlxBitmapDataPoolNode>& node) {
  (node->prev ? node->prev->next : first_) = node->next;
  (node->next ? node->next->prev : last_) = node->prev;
  node->prev = node->next = nullptr;
  --length_;
}

Ref<BitmapData> FlxBitmapDataPool::get(int width, int height, bool transparent, Null<int> fillColor, bool exactSize) {
  for (Ref<FlxBitmapDataPoolNode> node = first_; node; node = node->next) {
    Ref<BitmapData> found = node->bmd;
    if (found->transparent != transparent || found->width < width || found->height < height ||
        (exactSize && (found->width != width || found->height != height)))
      continue;
    take(Ref(node));
    if (fillColor) found->fillRect(nullptr, *fillColor);
    return found;
  }
  return make<BitmapData>(width, height, transparent, fillColor.value_or(transparent ? 0 : -1));
}

// Ignores a bitmap that is already free, so that get() can't hand it out twice.
void FlxBitmapDataPool::put(const Ref<BitmapData>& bmd) {
  if (!bmd) return;
  for (Ref<FlxBitmapDataPoolNode> node = first_; node; node = node->next)
    if (node->bmd.get() == bmd.get()) return;
  auto node = make<FlxBitmapDataPoolNode>(bmd, nullptr, first_);
  (first_ ? first_->prev : last_) = node;
  first_ = node;
  ++length_;
  while (length_ > std::max(maxLength, 0)) take(Ref(last_));
}

void FlxBitmapDataPool::clear() {
  while (first_) take(Ref(first_));
}

}  // namespace flixel::util
