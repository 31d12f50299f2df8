// One picture of a sheet: the part of the sheet it covers, and its place in the untrimmed picture.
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
  Ref<FlxGraphic> parent;        // the sheet it draws from; frames of one list may have several
  Ref<FlxRect> frame;            // in the sheet
  Ref<FlxBasePoint> sourceSize;  // untrimmed, unturned
  Ref<FlxBasePoint> offset;      // of the kept part in that
  int angle = FlxFrameAngle::ANGLE_0;
  bool flipX = false;
  bool flipY = false;
  double duration = 0;  // seconds; 0: as the animation has it
  int type = FlxFrameType::REGULAR;

  // From the sheet's part (its top left at 0, 0) to its place in the untrimmed picture.
  Ref<FlxMatrix> prepareMatrix(const Ref<FlxMatrix>& matrix, int rotation = 0, bool flipX = false, bool flipY = false);
  // The part that lies within a rectangle of the untrimmed picture.
  Ref<FlxFrame> clipTo(const Ref<FlxRect>& rect, Ref<FlxFrame> result = nullptr);
  Ref<FlxFrame> copyTo(Ref<FlxFrame> clone = nullptr);
  // Draws the untrimmed, upright picture at a place of a bitmap, or on a new one of its size.
  Ref<openfl::display::BitmapData> paint(Ref<openfl::display::BitmapData> bmd = nullptr,
                                         const Ref<FlxBasePoint>& point = nullptr, bool mergeAlpha = false);
  void destroy();
  String toString() override;
  // Order by the number in the names, between a prefix and a suffix of these lengths.
  static int sortByName(FlxFrame* frame1, FlxFrame* frame2, int prefixLength, int postfixLength);
};

}  // namespace flixel::graphics::frames
