#pragma once

#include "jivo/backend/system/framerate/Framerate.h"

namespace jivo::backend::system::framerate {

// Shows how much memory objects use, and the maximum while the counter was visible.
class MemoryCounter : public Sprite {
 public:
  Ref<TextField> memoryText;
  Ref<TextField> memoryPeakText;
  double memory = 0;
  double memoryPeak = 0;

  void construct();
  void __enterFrame(int deltaTime) override;
};

}  // namespace jivo::backend::system::framerate
