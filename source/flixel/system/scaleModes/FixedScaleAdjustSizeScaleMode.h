// Pixel for pixel; sides that aren't fixed grow with the window and show more of the world.
#pragma once

#include "flixel/system/scaleModes/BaseScaleMode.h"

namespace flixel::system::scaleModes {

class FixedScaleAdjustSizeScaleMode : public BaseScaleMode {
 public:
  void construct(bool fixedWidth = false, bool fixedHeight = false) {
    this->fixedWidth = fixedWidth;
    this->fixedHeight = fixedHeight;
  }
  bool fixedWidth = false, fixedHeight = false;
  void updateGameSize(int width, int height) override;
};

}  // namespace flixel::system::scaleModes
