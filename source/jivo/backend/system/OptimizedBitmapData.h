#pragma once

#include "openfl/display/BitmapData.h"

namespace jivo::backend::system {

// Bitmap that is kept only as a texture on the GPU, once there is a graphics context.
class OptimizedBitmapData : public openfl::display::BitmapData {
 public:
  void __fromImage(const Ref<lime::graphics::Image>& image) override;
  Ref<lime::graphics::Image> getSurface() override { return BitmapData::getSurface(); }
};

}  // namespace jivo::backend::system
