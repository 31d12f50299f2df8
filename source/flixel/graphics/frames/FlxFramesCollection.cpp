/*
 * Builds, fills and tears down an ordered list of frames cut from one graphic. The methods that
 * add a frame first fill in its areas and then end in pushFrame, which keeps the list and the name
 * map in step. Rectangles passed in are released with putWeak after their last read, so a caller
 * must not go on using a weak one.
 */
#include "flixel/graphics/frames/FlxFramesCollection.h"

#include "flixel/graphics/FlxGraphic.h"

namespace flixel::graphics::frames {

void FlxFramesCollection::construct(const Ref<FlxGraphic>& parent, const Ref<FlxFrameCollectionType>& type,
                                    const Ref<FlxBasePoint>& border) {
  this->parent = parent;
  this->type = type;
  this->border = border ? border : make<FlxBasePoint>();
  frames = Array<Ref<FlxFrame>>::make();
  framesHash = Map<String, Ref<FlxFrame>>::make();
  // Comes last, so that the graphic receives a collection whose list and map already exist.
  if (parent) parent->addFrameCollection(this);
}

int FlxFramesCollection::getIndexByName(const String& name) {
  Ref<FlxFrame> frame = getByName(name);
  return frame ? frames.indexOf(frame) : -1;
}

Ref<FlxFrame> FlxFramesCollection::pushFrame(const Ref<FlxFrame>& frame) {
  if (!frame) return nullptr;
  // Frames without a name skip the map: they are never treated as duplicates, and getByName can't
  // find them.
  if (frame->name) {
    if (Ref<FlxFrame> known = framesHash.get(frame->name)) return known;
    framesHash.set(frame->name, frame);
  }
  frames.push(frame);
  return frame;
}

Ref<FlxFrame> FlxFramesCollection::addEmptyFrame(const Ref<FlxRect>& size) {
  Ref<FlxFrame> frame = make<FlxFrame>(parent);
  frame->type = FlxFrameType::EMPTY;
  frame->sourceSize->set(size->width, size->height);
  size->putWeak();
  return pushFrame(frame);
}

Ref<FlxFrame> FlxFramesCollection::addSpriteSheetFrame(const Ref<FlxRect>& region) {
  return addAtlasFrame(region, FlxPoint::weak(region->width, region->height), nullptr);
}

// Clips the region to the sheet, because the atlas data of mods may contain frames that exceed the sheet.
Ref<FlxFrame> FlxFramesCollection::addAtlasFrame(const Ref<FlxRect>& region, const Ref<FlxBasePoint>& sourceSize,
                                                 const Ref<FlxBasePoint>& offset, const String& name, int angle,
                                                 bool flipX, bool flipY, double duration) {
  Ref<FlxFrame> frame = make<FlxFrame>(parent, angle, flipX, flipY, duration);
  frame->name = name;
  // Example for a sheet 100 wide: x = 90 with width 20 gives left 90 and right 100, so 10 pixels
  // remain. With x = 120 both edges become 100, and the frame is marked EMPTY.
  double left = std::clamp<double>(region->x, 0, parent->width), top = std::clamp<double>(region->y, 0, parent->height);
  // The lower bound is the left edge, not 0, so the width can't become negative.
  double right = std::clamp<double>(region->x + region->width, left, parent->width);
  double bottom = std::clamp<double>(region->y + region->height, top, parent->height);
  frame->frame->set(left, top, right - left, bottom - top);
  if (right <= left || bottom <= top) frame->type = FlxFrameType::EMPTY;
  frame->sourceSize->copyFrom(sourceSize);
  if (offset) frame->offset->copyFrom(offset);
  region->putWeak();
  return pushFrame(frame);
}

void FlxFramesCollection::destroy() {
  // The list is null after a first destroy(), so a second call skips the loop.
  if (frames)
    for (Ref<FlxFrame> frame : frames)
      if (frame) frame->destroy();
  frames = nullptr;
  framesHash = nullptr;
  parent = nullptr;
  type = nullptr;
}

String FlxFramesCollection::toString() {
  return "(frames: "_s + Value(get_numFrames()).toString() + " | type: "_s + Value(type).toString() + ")"_s;
}

}  // namespace flixel::graphics::frames
