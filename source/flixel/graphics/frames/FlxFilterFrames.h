// The frames of another list with filters on them: glow, blur, shadow. Each is painted once, not in every
// frame of the game.
#pragma once

#include "flixel/graphics/frames/FlxFramesCollection.h"

namespace openfl::filters {
class BitmapFilter;
}
namespace flixel {
class FlxSprite;
}

namespace flixel::graphics::frames {

class FlxFilterFrames : public FlxFramesCollection {
 public:
  using Self = FlxFilterFrames;
  using BitmapFilter = openfl::filters::BitmapFilter;
  // The increments are room for what reaches beyond the frame, shared by both sides.
  static Ref<FlxFilterFrames> fromFrames(const Ref<FlxFramesCollection>& frames, int widthInc = 0, int heightInc = 0,
                                         const Array<Ref<openfl::filters::BitmapFilter>>& filters = {});

  Ref<FlxFramesCollection> sourceFrames;
  int widthInc = 0, heightInc = 0;
  PROPERTY(Array<Ref<openfl::filters::BitmapFilter>>, filters);

  // The sprite takes these frames and stays where it is seen.
  virtual void applyToSprite(const Ref<FlxSprite>& sprite, bool saveAnimations = false, bool updateFrames = false);
  virtual void addFilter(const Ref<openfl::filters::BitmapFilter>& filter);
  virtual void removeFilter(const Ref<openfl::filters::BitmapFilter>& filter);
  virtual void clearFilters();
  virtual Array<Ref<openfl::filters::BitmapFilter>> set_filters(const Array<Ref<openfl::filters::BitmapFilter>>& value);
  void destroy() override;

 private:
  void regenerate();
};

}  // namespace flixel::graphics::frames
