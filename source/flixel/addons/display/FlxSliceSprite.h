// A picture of nine parts: the corners keep their size, what lies between is stretched to fill a rectangle.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel::addons::display {

class FlxSliceSprite : public FlxSprite {
 public:
  using Self = FlxSliceSprite;
  // "sliceRect" is the middle part, in pixels of the picture.
  void construct(const Value& graphic = {}, const Ref<FlxRect>& sliceRect = {}, double width = 0, double height = 0);

  Ref<FlxRect> sliceRect;
  void drawComplex(FlxCamera* camera) override;
  bool isOnScreen(FlxCamera* camera = nullptr) override;
};

}  // namespace flixel::addons::display
