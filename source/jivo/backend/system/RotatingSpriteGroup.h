// A ring of sprites for what is shown often and briefly, such as ratings: when all are in use, the one
// that was given out first comes again.
#pragma once

#include "flixel/group/FlxTypedSpriteGroup.h"

namespace jivo::backend::system {

class RotatingSpriteGroup : public flixel::group::FlxTypedSpriteGroup {
 public:
  using Self = RotatingSpriteGroup;
  void construct(double x = 0, double y = 0, int maxSize = 0) { FlxTypedSpriteGroup::construct(x, y, maxSize); }

  // Makes new ones up to maxSize. Without a limit it is recycle.
  virtual Ref<flixel::FlxSprite> recycleLoop(Class* objectClass = nullptr, const Function& objectFactory = {},
                                             bool force = false, bool revive = true);
};

}  // namespace jivo::backend::system
