// Scales the game by the largest integer factor that fits the window.
#pragma once

#include "flixel/system/scaleModes/BaseScaleMode.h"

namespace flixel::system::scaleModes {

class PixelPerfectScaleMode : public BaseScaleMode {
 public:
  void updateGameSize(int width, int height) override;
};

}  // namespace flixel::system::scaleModes
