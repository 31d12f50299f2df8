#pragma once

#include "flixel/text/FlxTextFormat.h"

namespace flixel::text {

// A format for what stands between two occurrences of a marker.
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
