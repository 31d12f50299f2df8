// Draws through the renderer: on the window, or whatever its target is.
#pragma once

#include <vector>

#include "openfl/display/Canvas.h"
#include "openfl/renderer/Renderer.h"

namespace openfl::display {

// Where and in which colours, as the renderer wants it.
renderer::Matrix matrixOf(const RenderTransform& at);
renderer::ColorTransform colorsOf(const RenderTransform& at);

class ScreenCanvas : public Canvas {
 public:
  explicit ScreenCanvas(renderer::Renderer& renderer) : renderer_(renderer) {}

  void drawBitmap(const RenderTransform& at, BitmapData* bitmap, double x, double y, double width, double height,
                  bool smooth) override;
  void drawTriangles(const RenderTransform& at, std::span<const Vertex> corners, std::span<const int> indices,
                     uint32_t color, BitmapData* bitmap, bool smooth, bool repeat) override;
  void drawList(const RenderTransform& at, DrawList& list) override;
  bool drawAsOne(DisplayObject& object, const RenderTransform& at) override;
  void pushClip(const RenderTransform& at, double x, double y, double width, double height) override;
  void popClip() override;

  // Lets go of the pictures in between that are kept for the next frame; while the context exists.
  static void dropLayers();

 private:
  renderer::Renderer& renderer_;
  std::vector<float> points_, coordinates_;
};

}  // namespace openfl::display
