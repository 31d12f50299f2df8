// Canvas that draws on the GPU, to the renderer's current target: the window or a texture.
#pragma once

#include <vector>

#include "openfl/display/Canvas.h"
#include "openfl/renderer/Renderer.h"

namespace openfl::display {

// Convert the matrix and the colours of a transform to the renderer's types.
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

  // Frees the textures that are cached for objects with masks or filters. Must be called while the graphics context
  // exists.
  static void dropLayers();

 private:
  renderer::Renderer& renderer_;
  std::vector<float> points_, coordinates_;
};

}  // namespace openfl::display
