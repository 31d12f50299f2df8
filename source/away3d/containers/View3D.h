// Display object that renders a 3D scene and shows the last rendered picture. The next picture can also be copied to a
// bitmap:
//
//   view.renderer.queueSnapshot(bitmap);
//   view.render();
#pragma once

#include "away3d/cameras/Camera3D.h"
#include "away3d/containers/Scene3D.h"
#include "away3d/core/render/RendererBase.h"
#include "openfl/display/DisplayObject.h"

namespace away3d::containers {

class View3D : public openfl::display::DisplayObject {
 public:
  using Self = View3D;
  Ref<Scene3D> scene;
  Ref<cameras::Camera3D> camera;
  Ref<core::render::RendererBase> renderer;
  int backgroundColor = 0;
  double backgroundAlpha = 1;
  int antiAlias = 4;  // samples per pixel (MSAA)

  void construct();
  void render();
  void dispose();  // empties the scene, and releases the view's slot (Stage3DManager)

  // Size of the view in whole pixels, 1 to 8192.
  double get_width() override { return width_; }
  double set_width(double value) override;
  double get_height() override { return height_; }
  double set_height(double value) override;

  HIDDEN void advance(double seconds);  // advances the animations of the scene
  HIDDEN void render(openfl::display::Canvas& canvas, const openfl::display::RenderTransform& at) override;
  HIDDEN void measure(openfl::display::Box& box, const openfl::display::RenderTransform& at) override;
  HIDDEN bool needsGpu() override { return true; }

 protected:
  ~View3D() override;
  void finalize() noexcept override;
  void setStage(openfl::display::Stage* stage) override;

 private:
  int width_ = 100, height_ = 100;
  bool hasSlot_ = false;
  Ref<openfl::display::BitmapData> picture_;
};

}  // namespace away3d::containers
