#pragma once

#include "flixel/text/FlxTextFormat.h"

namespace flixel::text {

// Format of the text between two occurrences of a marker: see FlxText::applyMarkup().
class FlxTextFormatMarkerPair : public Object {
 public:
  void construct(const Ref<FlxTextFormat>& format = {}, const String& marker = nullptr) {
    this->format = format;
    this->marker = marker;
  }
  Ref<FlxTextFormat> format;
  String marker;
};

}  // namespace flixel::text
