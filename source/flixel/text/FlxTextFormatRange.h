#pragma once

#include "flixel/text/FlxTextFormat.h"

namespace flixel::text {

// Format of the characters from start up to, but not including, end.
class FlxTextFormatRange : public Object {
 public:
  using Self = FlxTextFormatRange;
  void construct(const Ref<FlxTextFormat>& format = {}, int start = 0, int end = 0) {
    this->format = format;
    range = Record{{"start", start}, {"end", end}};
  }
  Ref<FlxTextFormat> format;
  Record range;  // {start, end}; may be changed at any time
};

}  // namespace flixel::text
