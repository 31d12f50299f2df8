#pragma once

#include "flxanimate/FlxAnimate.h"

namespace jivo::backend {

// Atlas animation inside a JivoSprite. Limbs are never culled: an effect that distorts the view can move a limb far
// outside of its bounds, even into the view.
class FlxAnimate : public flxanimate::FlxAnimate {
 public:
  using Self = FlxAnimate;
  void construct(double x = 0, double y = 0, const String& path = nullptr) {
    flxanimate::FlxAnimate::construct(x, y, path);
  }

  static inline const Ref<flxanimate::FlxMatrix> rMatrix = limbMatrix;

  bool limbOnScreen(flxanimate::FlxFrame*, flxanimate::FlxMatrix*, flxanimate::FlxCamera*) override { return true; }
};

}  // namespace jivo::backend
