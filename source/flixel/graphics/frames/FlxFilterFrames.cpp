/*
 * Gives each source frame a larger bitmap of its own, paints the frame into it and runs the
 * filters there. Changes to the filter list lead to regenerate(), which pairs frames by index, so
 * the source collection must keep its order. If only a filter's settings change, the frames need
 * another repaint, such as applyToSprite() with updateFrames set.
 */
#include "flixel/graphics/frames/FlxFilterFrames.h"

#include "flixel/FlxSprite.h"
#include "openfl/display/BitmapData.h"
#include "openfl/filters/BitmapFilter.h"
#include "openfl/geom/Point.h"

namespace flixel::graphics::frames {

using openfl::display::BitmapData;

Ref<FlxFilterFrames> FlxFilterFrames::fromFrames(const Ref<FlxFramesCollection>& source, int widthInc, int heightInc,
                                                 const Array<Ref<BitmapFilter>>& filters) {
  auto made = make<FlxFilterFrames>(nullptr, FlxFrameCollectionType::FILTER());
  made->sourceFrames = source;
  made->widthInc = std::clamp(widthInc, 0, 4096);
  made->heightInc = std::clamp(heightInc, 0, 4096);
  for (Ref<FlxFrame> frame : source->frames) {
    const int wide = static_cast<int>(frame->sourceSize->x) + made->widthInc;
    const int high = static_cast<int>(frame->sourceSize->y) + made->heightInc;
    auto picture = FlxGraphic::fromBitmapData(make<BitmapData>(wide, high, true, 0), false, "filtered", false);
    auto copy = make<FlxFrame>(picture);
    copy->name = frame->name;
    copy->duration = frame->duration;
    copy->frame->set(0, 0, wide, high);
    copy->sourceSize->set(wide, high);
    made->pushFrame(copy);
    if (!made->parent) made->parent = picture;
  }
  // Comes after the loop because the assignment runs set_filters(), which paints the frames
  // present by then. The copy keeps addFilter() from changing the caller's array.
  made->filters = filters ? filters.copy() : Array<Ref<BitmapFilter>>::make();
  return made;
}

void FlxFilterFrames::regenerate() {
  for (int i = 0; i < get_numFrames(); ++i) {
    Ref<BitmapData> picture = frames[i]->parent ? frames[i]->parent->bitmap.value : nullptr;
    if (!picture || !sourceFrames->frames[i]) continue;
    // Clearing and repainting from the source keeps the filters from piling up on earlier results.
    picture->fillRect(picture->rect, 0);
    // An increase of 10 puts the frame at 5; of an increase of 5, 2 pixels go to the left and 3 to
    // the right.
    sourceFrames->frames[i]->paint(picture, FlxPoint::weak(widthInc / 2, heightInc / 2));
    for (Ref<BitmapFilter> filter : filters)
      if (filter) picture->applyFilter(picture, picture->rect, make<openfl::geom::Point>(), filter);
  }
}

Array<Ref<openfl::filters::BitmapFilter>> FlxFilterFrames::set_filters(const Array<Ref<BitmapFilter>>& value) {
  filters.value = value ? value : Array<Ref<BitmapFilter>>::make();
  regenerate();
  return filters.value;
}

void FlxFilterFrames::addFilter(const Ref<BitmapFilter>& filter) {
  filters.value.push(filter);
  regenerate();
}

void FlxFilterFrames::removeFilter(const Ref<BitmapFilter>& filter) {
  if (filters.value.remove(filter)) regenerate();
}

void FlxFilterFrames::clearFilters() { filters = nullptr; }

void FlxFilterFrames::applyToSprite(const Ref<FlxSprite>& sprite, bool saveAnimations, bool updateFrames) {
  if (updateFrames) regenerate();
  Ref<animation::FlxAnimationController> kept;
  const int index = sprite->animation->frameIndex;
  if (saveAnimations) kept = make<animation::FlxAnimationController>(sprite)->copyFrom(sprite->animation);
  const double width = sprite->width, height = sprite->height;
  const double offsetX = sprite->offset->x, offsetY = sprite->offset->y;
  const int wide = sprite->frameWidth, high = sprite->frameHeight;
  sprite->frames = Ref<FlxFramesCollection>(this);
  if (kept) sprite->animation->copyFrom(kept);
  sprite->animation->frameIndex = index;
  sprite->setSize(width, height);
  // Half the growth goes to the offset: a frame that grows from 50 to 60 pixels adds 5. The
  // division drops an odd pixel, as regenerate() does.
  sprite->offset->set(offsetX + (sprite->frameWidth - wide) / 2, offsetY + (sprite->frameHeight - high) / 2);
}

void FlxFilterFrames::destroy() {
  // Sets the value directly, because assigning to the property would repaint the frames.
  filters.value = nullptr;
  sourceFrames = nullptr;
  FlxFramesCollection::destroy();
}

}  // namespace flixel::graphics::frames
