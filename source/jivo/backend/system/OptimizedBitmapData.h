#pragma once

#include "openfl/display/BitmapData.h"

namespace jivo::backend::system {

// A loaded picture that lives on the graphics card alone, as soon as there is one.
class OptimizedBitmapData : public openfl::display::BitmapData {
 public:
  void __fromImage(const Ref<lime::graphics::Image>& image) override;
  Ref<lime::graphics::Image> getSurface() override { return BitmapData::getSurface(); }
};

}  // namespace jivo::backend::system
