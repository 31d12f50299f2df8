// Camera of the heads-up display. With "downscroll" it mirrors the vertical positions of objects, but not their images,
// so that a layout for rising notes can be used for falling notes, too.
#pragma once

#include "flixel/FlxCamera.h"

namespace jivo::game {

using flixel::FlxCamera;
using flixel::math::FlxBasePoint;

class HudCamera : public FlxCamera {
 public:
  bool downscroll = false;

  Ref<FlxBasePoint> alterScreenPosition(flixel::FlxObject* object, const Ref<FlxBasePoint>& position) override;
};

}  // namespace jivo::game
