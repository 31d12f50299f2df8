// Keeps the proportions: as large as fits, or with "fillScreen" as small as fills the window.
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
