// The look of a part of a text. Its values may change at any time; the text shows it at its next drawing.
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

  Ref<openfl::text::TextFormat> format;  // what it leaves null is as in the rest of the text
  PROPERTY(int, borderColor) = 0;        // where the text has a border; transparent: the text's own
  PROPERTY(Null<double>, leading);

  virtual int set_borderColor(int value) { return borderColor.value = value; }
  virtual Null<double> set_leading(Null<double> value);
};

}  // namespace flixel::text
