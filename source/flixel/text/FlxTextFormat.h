// Format of a part of a FlxText. Its values may be changed at any time; a change shows when the text is next drawn.
#pragma once

#include "runtime/runtime.h"

namespace openfl::text {
class TextFormat;
}

namespace flixel::text {

class FlxTextFormat : public Object {
 public:
  using Self = FlxTextFormat;
  void construct(Null<int> fontColor = {}, Null<bool> bold = {}, Null<bool> italic = {}, Null<int> borderColor = {},
                 Null<bool> underline = {});

  Ref<openfl::text::TextFormat> format;  // null values are inherited from the text's own format
  PROPERTY(int, borderColor) = 0;        // used if the text has a border; 0: the text's borderColor
  PROPERTY(Null<double>, leading);

  virtual int set_borderColor(int value) { return borderColor.value = value; }
  virtual Null<double> set_leading(Null<double> value);
};

}  // namespace flixel::text
