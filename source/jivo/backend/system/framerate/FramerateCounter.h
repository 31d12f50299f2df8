/*
 * Shows a smoothed frame rate in the overlay, with the number and its label in separate text
 * fields.
 */
#pragma once

#include "jivo/backend/system/framerate/Framerate.h"

namespace jivo::backend::system::framerate {

class FramerateCounter : public Sprite {
 public:
  Ref<TextField> fpsNum;
  Ref<TextField> fpsLabel;
  double lastFPS = 0;  // smoothed frame rate

  void construct();
  void __enterFrame(int deltaTime) override;
};

}  // namespace jivo::backend::system::framerate
