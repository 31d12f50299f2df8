// Keeps the aspect ratio: the largest size that fits the window, or with "fillScreen" the smallest that fills it.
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
