// Keeps the aspect ratio: the largest size that fits the window (letterbox), or with "fillScreen" the smallest that
// fills it (crop).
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
