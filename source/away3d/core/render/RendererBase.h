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

// Draws scenes with OpenGL of its own, between two batches of the renderer that draws all else.
class RendererBase : public Object {
 public:
  void construct() {}
  // What is rendered next goes into this bitmap, too. It stays on the graphics card until somebody asks for pixels.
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
