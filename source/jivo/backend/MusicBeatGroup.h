// Sprite group that passes steps, beats and measures on to its members.
#pragma once

#include "flixel/group/FlxTypedSpriteGroup.h"
#include "jivo/backend/system/interfaces/IBeatReceiver.h"

namespace jivo::backend {

class MusicBeatGroup : public flixel::group::FlxTypedSpriteGroup, public system::interfaces::IBeatReceiver {
 public:
  using Self = MusicBeatGroup;
  void construct(double x = 0, double y = 0, int maxSize = 0) { FlxTypedSpriteGroup::construct(x, y, maxSize); }

  void beatHit(int curBeat) override;
  void stepHit(int curStep) override;
  void measureHit(int curMeasure) override;
};

}  // namespace jivo::backend
