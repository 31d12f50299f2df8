// Copies of frames with filters applied: glow, blur, shadow. The filters run once, not each time a sprite is drawn.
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
  // widthInc and heightInc enlarge each frame, half on either side, to make room for a glow or shadow.
  static Ref<FlxFilterFrames> fromFrames(const Ref<FlxFramesCollection>& frames, int widthInc = 0, int heightInc = 0,
                                         const Array<Ref<openfl::filters::BitmapFilter>>& filters = {});

  Ref<FlxFramesCollection> sourceFrames;
  int widthInc = 0, heightInc = 0;
  PROPERTY(Array<Ref<openfl::filters::BitmapFilter>>, filters);

  // Gives the sprite these frames and corrects its offset, so that it doesn't move on the screen.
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
