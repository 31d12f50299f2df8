// The game always has the same size as the window, without scaling.
#pragma once

#include "flixel/system/scaleModes/BaseScaleMode.h"

namespace flixel::system::scaleModes {

class StageSizeScaleMode : public BaseScaleMode {
 public:
  void updateGameSize(int width, int height) override;
};

}  // namespace flixel::system::scaleModes
