// Pictures for a moment's work: whoever needs one of some size takes it here and gives it back.
#pragma once

#include "openfl/display/BitmapData.h"

namespace flixel::util {

using openfl::display::BitmapData;

// A place in the row of those that wait.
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
  static inline int maxLength = 8;  // more than that aren't kept
  STATIC_READER(int, length);
  static int get_length() { return length_; }

  // At least that large, or exactly; filled with the colour, or as the last user left it.
  static Ref<BitmapData> get(int width, int height, bool transparent = true, Null<int> fillColor = {},
                             bool exactSize = false);
  static void put(const Ref<BitmapData>& bmd);
  static void clear();

 private:
  static void take(const Ref<FlxBitmapDataPoolNode>& node);
  static inline Ref<FlxBitmapDataPoolNode> first_, last_;  // the latest first
  static inline int length_ = 0;
};

}  // namespace flixel::util
