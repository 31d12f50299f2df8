#pragma once

#include "flxanimate/FlxAnimate.h"

namespace jivo::backend {

// Atlas animation inside a JivoSprite. Its limbs are always drawn, even if their bounds are outside of the view: an
// effect that distorts the view may make them visible.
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
