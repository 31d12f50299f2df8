// FlxG.bitmapLog: a list of named bitmaps, for debugging.
#pragma once

#include "openfl/display/BitmapData.h"

namespace flixel::system::frontEnds {

class BitmapLogFrontEnd : public Object {
 public:
  using Self = BitmapLogFrontEnd;
  static constexpr int MOST = 100;                // maximum number of entries; the oldest is removed first
  Array<Record> entries = Array<Record>::make();  // name and bitmap
  virtual void add(const Ref<openfl::display::BitmapData>& data, const String& name = "") {
    if (data) entries.push(Record{{"name", name}, {"bitmap", data}});
    if (entries.length() > MOST) entries.shift();
  }
  virtual void clear() { entries.clear(); }
  virtual void clearAt(int index = -1) { index < 0 ? (void)entries.pop() : entries.removeAt(index); }
};

}  // namespace flixel::system::frontEnds
