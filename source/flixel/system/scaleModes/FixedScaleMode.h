// One pixel of the game is one pixel of the window.
#pragma once

#include "flixel/system/scaleModes/BaseScaleMode.h"

namespace flixel::system::scaleModes {

class FixedScaleMode : public BaseScaleMode {
 public:
  void updateGameSize(int width, int height) override;
};

}  // namespace flixel::system::scaleModes
