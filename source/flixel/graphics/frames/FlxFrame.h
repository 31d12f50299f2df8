// A frame of a sprite sheet: its area in the sheet, and its position in the untrimmed image.
#pragma once

#include "flixel/graphics/frames/FlxFrameAngle.h"
#include "flixel/graphics/frames/FlxFrameType.h"
#include "flixel/math/FlxPoint.h"
#include "flixel/math/FlxRect.h"

namespace openfl::display {
class BitmapData;
}
namespace flixel::math {
class FlxMatrix;
}
namespace flixel::graphics {
class FlxGraphic;
}

namespace flixel::graphics::frames {

using math::FlxBasePoint;
using math::FlxMatrix;
using math::FlxPoint;
using math::FlxRect;

class FlxFrame : public Object {
 public:
  using Self = FlxFrame;
  void construct(const Ref<FlxGraphic>& parent, int angle = FlxFrameAngle::ANGLE_0, bool flipX = false,
                 bool flipY = false, double duration = 0);

  String name;
  Ref<FlxGraphic> parent;        // sheet of the frame; frames of one collection may have different sheets
  Ref<FlxRect> frame;            // area of the frame in the sheet
  Ref<FlxBasePoint> sourceSize;  // size before trimming and rotation
  Ref<FlxBasePoint> offset;      // position of the trimmed image in the untrimmed image
  int angle = FlxFrameAngle::ANGLE_0;
  bool flipX = false;
  bool flipY = false;
  double duration = 0;  // in seconds; 0: from the animation's frameRate
  int type = FlxFrameType::REGULAR;

  // Sets the matrix to the transform from the area in the sheet (its top left is 0, 0) to the untrimmed image.
  Ref<FlxMatrix> prepareMatrix(const Ref<FlxMatrix>& matrix, int rotation = 0, bool flipX = false, bool flipY = false);
  // Copies the frame, cut to a rectangle of the untrimmed image, into "result" or a new frame.
  Ref<FlxFrame> clipTo(const Ref<FlxRect>& rect, Ref<FlxFrame> result = nullptr);
  Ref<FlxFrame> copyTo(Ref<FlxFrame> clone = nullptr);
  // Draws the untrimmed, upright image at a position in "bmd", or into a new bitmap of the image's size.
  Ref<openfl::display::BitmapData> paint(Ref<openfl::display::BitmapData> bmd = nullptr,
                                         const Ref<FlxBasePoint>& point = nullptr, bool mergeAlpha = false);
  void destroy();
  String toString() override;
  // Compares two frames by the numbers in their names, between a prefix and a postfix of these lengths.
  static int sortByName(FlxFrame* frame1, FlxFrame* frame2, int prefixLength, int postfixLength);
};

}  // namespace flixel::graphics::frames
