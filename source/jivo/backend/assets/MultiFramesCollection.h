// Combines the frames of several atlases, for sprites whose animations don't fit on one sprite sheet. Each frame is
// still drawn from its own sheet.
#pragma once

#include "flixel/graphics/frames/FlxFramesCollection.h"

namespace jivo::backend::assets {

using flixel::graphics::FlxGraphic;
using flixel::graphics::frames::FlxFramesCollection;
using flixel::math::FlxBasePoint;

class MultiFramesCollection : public FlxFramesCollection {
 public:
  Array<Ref<FlxFramesCollection>> parentedFrames = Array<Ref<FlxFramesCollection>>::make();

  void construct(const Ref<FlxGraphic>& parent, const Ref<FlxBasePoint>& border = nullptr);
  void destroy() override;
  // Adds the frames of an atlas, except frames whose name already exists.
  virtual void addFrames(const Ref<FlxFramesCollection>& collection);
  // The collection that was created for this graphic; null if there is none.
  static Ref<MultiFramesCollection> findFrame(const Ref<FlxGraphic>& graphic,
                                              const Ref<FlxBasePoint>& border = nullptr);
};

}  // namespace jivo::backend::assets
