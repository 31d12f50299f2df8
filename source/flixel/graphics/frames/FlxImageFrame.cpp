/*
 * Makes collections of one frame, and reuses a matching one that the graphic already holds.
 * fromImage turns its source into a graphic and leaves the rest to fromGraphic, which settles the
 * wanted area before it searches.
 */
#include "flixel/graphics/frames/FlxImageFrame.h"

#include "flixel/FlxG.h"

namespace flixel::graphics::frames {

namespace {

bool covers(FlxRect* frame, double x, double y, double width, double height) {
  return frame->x == x && frame->y == y && frame->width == width && frame->height == height;
}

}  // namespace

Ref<FlxImageFrame> FlxImageFrame::fromGraphic(const Ref<FlxGraphic>& graphic, const Ref<FlxRect>& region) {
  if (!graphic || graphic->isDestroyed) return nullptr;
  double x = 0, y = 0, width = graphic->width, height = graphic->height;
  if (region) {
    x = region->x;
    y = region->y;
    // A size of 0 or less means the rest of the graphic: at x = 30 in a graphic 100 wide, the
    // width becomes 70.
    width = region->width > 0 ? region->width : width - x;
    height = region->height > 0 ? region->height : height - y;
    region->putWeak();
  }
  Ref<FlxFrameCollectionType> type = FlxFrameCollectionType::IMAGE();
  // The count is tested before frames[0] is read, because a collection can be without frames, for
  // example after destroy().
  for (Ref<FlxFramesCollection> known : graphic->getFramesCollections(type))
    if (known->numFrames > 0 && covers(known->frames[0]->frame, x, y, width, height))
      if (Ref<FlxImageFrame> same = known.as<FlxImageFrame>()) return same;
  Ref<FlxImageFrame> made = make<FlxImageFrame>(graphic, type);
  made->addSpriteSheetFrame(FlxRect::weak(x, y, width, height));
  return made;
}

Ref<FlxImageFrame> FlxImageFrame::fromImage(const Value& source) { return fromGraphic(FlxG::bitmap->add(source)); }

Ref<FlxImageFrame> FlxImageFrame::fromEmptyFrame(const Ref<FlxGraphic>& graphic, const Ref<FlxRect>& size) {
  if (!graphic || !size) return nullptr;
  // No search comes first, so each call makes a new collection.
  Ref<FlxImageFrame> made = make<FlxImageFrame>(graphic, nullptr);
  made->addEmptyFrame(size);
  return made;
}

}  // namespace flixel::graphics::frames
