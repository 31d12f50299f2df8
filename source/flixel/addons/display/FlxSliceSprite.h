// Nine-slice sprite: the corners keep their size; edges and middle are stretched to fill a rectangle.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel::addons::display {

class FlxSliceSprite : public FlxSprite {
 public:
  using Self = FlxSliceSprite;
  // "sliceRect" is the middle part, in pixels of the frame.
  void construct(const Value& graphic = {}, const Ref<FlxRect>& sliceRect = {}, double width = 0, double height = 0);

  Ref<FlxRect> sliceRect;
  void drawComplex(FlxCamera* camera) override;
  bool isOnScreen(FlxCamera* camera = nullptr) override;
};

}  // namespace flixel::addons::display
