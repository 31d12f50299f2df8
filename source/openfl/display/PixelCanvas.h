// Draws into the pixels of a picture, without the graphics card: for pictures that are put together from
// others, on any thread and in programs without a window. Masks, filters, shaders and the lists of game
// cameras need the card.
#pragma once

#include <vector>

#include "openfl/display/BitmapData.h"
#include "openfl/display/Canvas.h"

namespace openfl::display {

class PixelCanvas : public Canvas {
 public:
  explicit PixelCanvas(BitmapData& target);

  void drawBitmap(const Placement& at, BitmapData* bitmap, double x, double y, double width, double height,
                  bool smooth) override;
  void drawTriangles(const Placement& at, std::span<const Corner> corners, std::span<const int> indices,
                     uint32_t color, BitmapData* bitmap = nullptr, bool smooth = true,
                     bool repeat = false) override;
  void drawList(const Placement&, DrawList&) override {}
  void pushClip(const Placement& at, double x, double y, double width, double height) override;
  void popClip() override;

 private:
  struct Clip {
    int left, top, right, bottom;
  };
  struct Source;
  void fill(const Placement& at, std::span<const Corner> corners, std::span<const int> indices,
            const Source& source, int grid);

  BitmapData& target_;
  std::vector<Clip> clips_;
};

}  // namespace openfl::display
