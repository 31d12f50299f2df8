// Draws through the renderer: on the window, or whatever its target is.
#pragma once

#include <vector>

#include "openfl/display/Canvas.h"
#include "openfl/renderer/Renderer.h"

namespace openfl::display {

// Where and in which colours, as the renderer wants it.
renderer::Matrix matrixOf(const Placement& at);
renderer::ColorTransform colorsOf(const Placement& at);

class ScreenCanvas : public Canvas {
 public:
  explicit ScreenCanvas(renderer::Renderer& renderer) : renderer_(renderer) {}

  void drawBitmap(const Placement& at, BitmapData* bitmap, double x, double y, double width, double height,
                  bool smooth) override;
  void drawTriangles(const Placement& at, std::span<const Corner> corners, std::span<const int> indices, uint32_t color,
                     BitmapData* bitmap, bool smooth, bool repeat) override;
  void drawList(const Placement& at, DrawList& list) override;
  bool drawAsOne(DisplayObject& object, const Placement& at) override;
  void pushClip(const Placement& at, double x, double y, double width, double height) override;
  void popClip() override;

  // Lets go of the pictures in between that are kept for the next frame; while the context exists.
  static void dropLayers();

 private:
  renderer::Renderer& renderer_;
  std::vector<float> points_, coordinates_;
};

}  // namespace openfl::display
