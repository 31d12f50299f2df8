// Several atlases as one, for sprites whose animations don't fit on one sheet. Each frame draws from the
// sheet that it came from.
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
  // Names that are there already keep their frame.
  virtual void addFrames(const Ref<FlxFramesCollection>& collection);
  // The one made for this graphic before.
  static Ref<MultiFramesCollection> findFrame(const Ref<FlxGraphic>& graphic,
                                              const Ref<FlxBasePoint>& border = nullptr);
};

}  // namespace jivo::backend::assets
