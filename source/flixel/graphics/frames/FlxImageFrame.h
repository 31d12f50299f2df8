// Collection with a single frame: a whole graphic, or a part of it.
#pragma once

#include "flixel/graphics/frames/FlxFramesCollection.h"

namespace flixel::graphics::frames {

class FlxImageFrame : public FlxFramesCollection {
 public:
  using Self = FlxImageFrame;
  PROPERTY_READER(Ref<FlxFrame>, frame);

  static Ref<FlxImageFrame> fromGraphic(const Ref<FlxGraphic>& graphic, const Ref<FlxRect>& region = nullptr);
  static Ref<FlxImageFrame> fromImage(const Value& source);  // anything that FlxG.bitmap.add accepts
  static Ref<FlxImageFrame> fromEmptyFrame(const Ref<FlxGraphic>& graphic, const Ref<FlxRect>& size);
  Ref<FlxFrame> get_frame() { return frames[0]; }
};

}  // namespace flixel::graphics::frames
