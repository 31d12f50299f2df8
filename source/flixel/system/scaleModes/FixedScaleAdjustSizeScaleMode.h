// Doesn't scale the game: its width and height follow the window, unless they are fixed. A larger window shows more.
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
