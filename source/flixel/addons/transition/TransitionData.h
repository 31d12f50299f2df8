// Settings of the transition at the beginning or end of a state.
#pragma once

#include "flixel/math/FlxPoint.h"
#include "flixel/math/FlxRect.h"

namespace flixel::addons::transition {

struct TransitionType : Abstract {
  static inline const String NONE = "none", TILES = "tiles", FADE = "fade";
};

struct TransitionStatus : Abstract {
  static constexpr int IN = 0;   // covers the screen
  static constexpr int OUT = 1;  // reveals the screen
  static constexpr int EMPTY = 2;
  static constexpr int FULL = 3;
  static constexpr int NULL_ = 4;
};

class TransitionData : public Object {
 public:
  // Without a direction, the whole screen changes at the same time. "tileData" is {asset, width, height, frameRate}.
  void construct(const String& type = "fade", int color = -1, double duration = 1,
                 const Ref<math::FlxBasePoint>& direction = {}, const Record& tileData = {},
                 const Ref<math::FlxRect>& region = {}) {
    this->type = type;
    this->color = color;
    this->duration = duration;
    this->direction = direction ? direction : math::FlxPoint::get();
    this->tileData = tileData;
    this->region = region;  // null: the whole screen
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
