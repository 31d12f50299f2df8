// Pool of temporary bitmaps: get() returns a bitmap of a given size, put() takes it back after use.
#pragma once

#include "openfl/display/BitmapData.h"

namespace flixel::util {

using openfl::display::BitmapData;

// Node of the free list.
class FlxBitmapDataPoolNode : public Object {
 public:
  using Self = FlxBitmapDataPoolNode;
  void construct(const Ref<BitmapData>& bmd = {}, const Ref<FlxBitmapDataPoolNode>& prev = {},
                 const Ref<FlxBitmapDataPoolNode>& next = {}) {
    this->bmd = bmd;
    this->prev = prev;
    this->next = next;
  }
  Ref<BitmapData> bmd;
  Ref<FlxBitmapDataPoolNode> prev, next;
};

class FlxBitmapDataPool : public Object {
 public:
  static inline int maxLength = 8;  // maximum number of free bitmaps; the oldest are dropped
  STATIC_READER(int, length);
  static int get_length() { return length_; }

  // The bitmap may be larger than requested, unless "exactSize" is true. Without "fillColor" it may contain old pixels.
  static Ref<BitmapData> get(int width, int height, bool transparent = true, Null<int> fillColor = {},
                             bool exactSize = false);
  static void put(const Ref<BitmapData>& bmd);
  static void clear();

 private:
  static void take(const Ref<FlxBitmapDataPoolNode>& node);
  static inline Ref<FlxBitmapDataPoolNode> first_, last_;  // free list, the last returned bitmap first
  static inline int length_ = 0;
};

}  // namespace flixel::util
