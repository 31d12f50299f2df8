#pragma once

#include "away3d/core/render/Handle.h"
#include "runtime/runtime.h"

namespace openfl::display {
class BitmapData;
}
namespace away3d::containers {
class View3D;
}

namespace away3d::core::render {

// Renders 3D scenes with its own OpenGL code, between two batches of the 2D renderer.
class RendererBase : public Object {
 public:
  void construct() {}
  // The next render() also copies its result to this bitmap. The pixels stay on the GPU until they are read.
  void queueSnapshot(const Ref<openfl::display::BitmapData>& bitmap) { snapshot_ = bitmap; }

  HIDDEN void render(containers::View3D& view, const Ref<openfl::display::BitmapData>& picture);

 private:
  bool prepare(int width, int height, int samples);
  void copyTo(openfl::display::BitmapData& bitmap, int width, int height);
  Ref<openfl::display::BitmapData> snapshot_;
  Handle target_, color_, depth_;
  int width_ = 0, height_ = 0, samples_ = 0;
};

}  // namespace away3d::core::render
