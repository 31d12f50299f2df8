// A graphic cut into equal cells, left to right, then top to bottom.
#pragma once

#include "flixel/graphics/frames/FlxFramesCollection.h"

namespace flixel::graphics::frames {

class FlxTileFrames : public FlxFramesCollection {
 public:
  Ref<FlxBasePoint> tileSize;
  int numRows = 0;
  int numCols = 0;

  // A graphic smaller than one cell gives a single frame of what there is.
  static Ref<FlxTileFrames> fromGraphic(const Ref<FlxGraphic>& graphic, const Ref<FlxBasePoint>& tileSize);
};

}  // namespace flixel::graphics::frames
