/*
 * Joins the frames of several atlases into one collection, so that a sprite can use them together.
 * The frames are shared, not copied: addFrames() raises the use count of each atlas's graphic, and
 * destroy() lowers it again. parentedFrames records what was added and so keeps the two in
 * balance.
 */
#include "jivo/backend/assets/MultiFramesCollection.h"

#include <cmath>

#include "flixel/graphics/FlxGraphic.h"

namespace jivo::backend::assets {
namespace {

using flixel::graphics::frames::FlxFrame;
using flixel::graphics::frames::FlxFrameCollectionType;

// Creation and look-up must use the same type, or findFrame() would miss the collections made by
// construct().
Ref<FlxFrameCollectionType> multi() { return FlxFrameCollectionType::USER("MULTI"); }

bool isSame(const Ref<FlxBasePoint>& a, const Ref<FlxBasePoint>& b) {
  auto differ = [](double x, double y) { return std::abs(x - y) > 0.0000001; };
  // A null border counts as (0, 0), so null and a zero point match.
  double x = a ? double(a->x) : 0, y = a ? double(a->y) : 0;
  return !differ(x, b ? double(b->x) : 0) && !differ(y, b ? double(b->y) : 0);
}

}  // namespace

void MultiFramesCollection::construct(const Ref<FlxGraphic>& parent, const Ref<FlxBasePoint>& border) {
  FlxFramesCollection::construct(parent, multi(), border);
}

Ref<MultiFramesCollection> MultiFramesCollection::findFrame(const Ref<FlxGraphic>& graphic,
                                                            const Ref<FlxBasePoint>& border) {
  for (const Ref<FlxFramesCollection>& collection : graphic->getFramesCollections(multi()))
    if (auto found = collection.as<MultiFramesCollection>(); found && found->frames && isSame(found->border, border))
      return found;
  return nullptr;
}

void MultiFramesCollection::addFrames(const Ref<FlxFramesCollection>& collection) {
  if (!collection || !collection->frames) return;
  collection->parent->incrementUseCount();
  // Adding a collection twice raises the count twice and stores it twice, so destroy() also
  // releases it twice.
  parentedFrames.push(collection);
  for (const Ref<FlxFrame>& frame : collection->frames) {
    if (!frame) continue;
    pushFrame(frame);
    // The frames come from different images, so each must point to the graphic of its own atlas,
    // not to this collection's parent.
    frame->parent = collection->parent;
  }
}

void MultiFramesCollection::destroy() {
  if (parentedFrames)
    for (const Ref<FlxFramesCollection>& collection : parentedFrames)
      if (collection && collection->parent) collection->parent->decrementUseCount();
  // Cleared so that a second destroy() doesn't lower the use counts again.
  parentedFrames = nullptr;
  frames = nullptr;  // not destroyed: they belong to the atlases, which other sprites may still use
  FlxFramesCollection::destroy();
}

}  // namespace jivo::backend::assets
