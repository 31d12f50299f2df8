// Keeps the aspect ratio. The game gets the largest size that fits into the window (letterbox) or, with "fillScreen",
// the smallest size that fills the window (crop).
#pragma once

#include "flixel/system/scaleModes/BaseScaleMode.h"

namespace flixel::system::scaleModes {

class RatioScaleMode : public BaseScaleMode {
 public:
  void construct(bool fillScreen = false) { this->fillScreen = fillScreen; }
  bool fillScreen = false;
  void updateGameSize(int width, int height) override;
};

}  // namespace flixel::system::scaleModes
