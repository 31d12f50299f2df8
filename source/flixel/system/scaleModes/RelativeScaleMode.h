// Scales the game to a fraction of the window's width and height, without keeping its aspect ratio.
#pragma once

#include "flixel/system/scaleModes/BaseScaleMode.h"

namespace flixel::system::scaleModes {

class RelativeScaleMode : public BaseScaleMode {
 public:
  void construct(double widthScale = 1, double heightScale = 1) { setScale(widthScale, heightScale); }
  double _widthScale = 1, _heightScale = 1;
  void setScale(double widthScale, double heightScale) {
    _widthScale = widthScale;
    _heightScale = heightScale;
  }
  void updateGameSize(int width, int height) override;
};

}  // namespace flixel::system::scaleModes
