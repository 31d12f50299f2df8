// How a state comes and goes.
#pragma once

#include "flixel/math/FlxPoint.h"
#include "flixel/math/FlxRect.h"

namespace flixel::addons::transition {

struct TransitionType : Abstract {
  static inline const String NONE = "none", TILES = "tiles", FADE = "fade";
};

struct TransitionStatus : Abstract {
  static constexpr int IN = 0;   // covering the screen
  static constexpr int OUT = 1;  // uncovering it
  static constexpr int EMPTY = 2;
  static constexpr int FULL = 3;
  static constexpr int NULL_ = 4;
};

class TransitionData : public Object {
 public:
  // Without a direction everything happens at once. "tileData" has asset, width, height and frameRate.
  void construct(const String& type = "fade", int color = -1, double duration = 1,
                 const Ref<math::FlxBasePoint>& direction = {}, const Record& tileData = {},
                 const Ref<math::FlxRect>& region = {}) {
    this->type = type;
    this->color = color;
    this->duration = duration;
    this->direction = direction ? direction : math::FlxPoint::get();
    this->tileData = tileData;
    this->region = region;  // null: the whole game
  }
  String type;
  int color = -1;
  double duration = 1;
  Ref<math::FlxBasePoint> direction;
  Record tileData;
  Ref<math::FlxRect> region;
  Record tweenOptions;

  void destroy() {}
};

}  // namespace flixel::addons::transition
