// Sprite pool for what is shown often and briefly, such as ratings: when it is full, the least recently used sprite is
// reused.
#pragma once

#include "flixel/group/FlxTypedSpriteGroup.h"

namespace jivo::backend::system {

class RotatingSpriteGroup : public flixel::group::FlxTypedSpriteGroup {
 public:
  using Self = RotatingSpriteGroup;
  void construct(double x = 0, double y = 0, int maxSize = 0) { FlxTypedSpriteGroup::construct(x, y, maxSize); }

  // Creates sprites until there are maxSize, then reuses them in turn. Without a limit, calls recycle().
  virtual Ref<flixel::FlxSprite> recycleLoop(Class* objectClass = nullptr, const Function& objectFactory = {},
                                             bool force = false, bool revive = true);
};

}  // namespace jivo::backend::system
