#pragma once

#include "flxanimate/FlxAnimate.h"

namespace jivo::backend {

// The figure that an engine sprite shows. Its limbs reach far beyond what they seem to cover when effects
// bend the view, so none is left out.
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
