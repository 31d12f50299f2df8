// Canvas for software rendering: draws into the pixels of a bitmap in memory, without the GPU. Used to combine bitmaps
// on any thread, and in programs without a window. Masks, filters, shaders and the draw lists of game cameras need the
// GPU.
#pragma once

#include <vector>

#include "openfl/display/BitmapData.h"
#include "openfl/display/Canvas.h"

namespace openfl::display {

// Blends one colour over another (source-over compositing); ARGB with straight alpha.
inline uint32_t over(uint32_t top, uint32_t under) {
  const uint32_t a = top >> 24, below = under >> 24;
  if (a == 255 || below == 0) return top;
  if (a == 0) return under;
  const auto mix = [&](uint32_t rest, auto sum) {
    const auto part = [&](int shift) {
      return ((top >> shift & 255) * a + (under >> shift & 255) * rest + sum / 2) / sum << shift;
    };
    return sum << 24 | part(16) | part(8) | part(0);
  };
  // Fast path for the usual case, an opaque background: dividing by a constant is much faster.
  if (below == 255) return mix(255 - a, std::integral_constant<uint32_t, 255>());
  const uint32_t rest = below * (255 - a) / 255;
  return mix(rest, a + rest);
}

// Lookup table for a colour transform: the results for all 256 values of each channel.
class ColorTable {
 public:
  explicit ColorTable(const RenderTransform& at);
  uint32_t operator()(uint32_t color) const {
    return static_cast<uint32_t>(alpha_[color >> 24]) << 24 | red_[color >> 16 & 255] << 16 |
           green_[color >> 8 & 255] << 8 | blue_[color & 255];
  }

 private:
  uint8_t alpha_[256], red_[256], green_[256], blue_[256];
};

class PixelCanvas : public Canvas {
 public:
  explicit PixelCanvas(BitmapData& target);

  void drawBitmap(const RenderTransform& at, BitmapData* bitmap, double x, double y, double width, double height,
                  bool smooth) override;
  void drawTriangles(const RenderTransform& at, std::span<const Vertex> corners, std::span<const int> indices,
                     uint32_t color, BitmapData* bitmap = nullptr, bool smooth = true, bool repeat = false) override;
  void drawList(const RenderTransform&, DrawList&) override {}
  void pushClip(const RenderTransform& at, double x, double y, double width, double height) override;
  void popClip() override;
  bool isKept() const override { return true; }

 private:
  struct Clip {
    int left, top, right, bottom;
  };
  Clip clipped(const Box& box) const;

  BitmapData& target_;
  std::vector<Clip> clips_;
};

}  // namespace openfl::display
