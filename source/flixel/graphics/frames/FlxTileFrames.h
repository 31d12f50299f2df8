// Sprite sheet cut into equal cells, left to right, then top to bottom.
#pragma once

#include "flixel/graphics/frames/FlxFramesCollection.h"

namespace flixel::graphics::frames {

class FlxTileFrames : public FlxFramesCollection {
 public:
  Ref<FlxBasePoint> tileSize;
  int numRows = 0;
  int numCols = 0;

  // A cell is never larger than the graphic: a small graphic becomes a single frame.
  static Ref<FlxTileFrames> fromGraphic(const Ref<FlxGraphic>& graphic, const Ref<FlxBasePoint>& tileSize);
};

}  // namespace flixel::graphics::frames
