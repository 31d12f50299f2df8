// The look of a part of a text. Its values may change at any time; the text shows it at its next drawing.
#pragma once

#include "runtime/runtime.h"

namespace openfl::text {
class TextFormat;
}

namespace flixel::text {

struct FlxTextAlign : Abstract {
  static inline const String LEFT = "left", CENTER = "center", RIGHT = "right", JUSTIFY = "justify";
};

enum class FlxTextBorderStyle { NONE, SHADOW, OUTLINE, OUTLINE_FAST };

class HIDDEN FlxTextFormat : public Object {
 public:
  using Self = FlxTextFormat;
  void construct(Null<int> fontColor = {}, Null<bool> bold = {}, Null<bool> italic = {},
                 Null<int> borderColor = {}, Null<bool> underline = {});

  Ref<openfl::text::TextFormat> format;  // what it leaves null is as in the rest of the text
  PROPERTY(int, borderColor) = 0;        // where the text has a border; transparent: the text's own
  PROPERTY(Null<double>, leading);

  virtual int set_borderColor(int value) { return borderColor.value = value; }
  virtual Null<double> set_leading(Null<double> value);
};

// A format for what stands between two occurrences of a marker.
class HIDDEN FlxTextFormatMarkerPair : public Object {
 public:
  void construct(const Ref<FlxTextFormat>& format = {}, const String& marker = nullptr) {
    this->format = format;
    this->marker = marker;
  }
  Ref<FlxTextFormat> format;
  String marker;
};

// A format and the characters it is for: from start up to, not including, end.
class HIDDEN FlxTextFormatRange : public Object {
 public:
  using Self = FlxTextFormatRange;
  void construct(const Ref<FlxTextFormat>& format = {}, int start = 0, int end = 0) {
    this->format = format;
    range = Record{{"start", start}, {"end", end}};
  }
  Ref<FlxTextFormat> format;
  Record range;  // may be changed
};

}  // namespace flixel::text
