// Rectangle filled with a repeated bitmap, which can be scrolled. It is always drawn with four vertices, whatever its
// size, because the GPU repeats the texture.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel::addons::display {

class FlxTiledSprite : public FlxSprite {
 public:
  using Self = FlxTiledSprite;
  void construct(const Value& graphic = {}, double width = 0, double height = 0, bool repeatX = true,
                 bool repeatY = true);

  double scrollX = 0;  // scroll position of the pattern, in pixels
  double scrollY = 0;
  bool repeatX = true;
  bool repeatY = true;

  Ref<FlxSprite> loadGraphic(const Value& graphic, bool animated = false, int frameWidth = 0, int frameHeight = 0,
                             bool unique = false, const String& key = nullptr) override;
  void draw() override;
  void drawComplex(FlxCamera* camera) override;
  void resetFrameSize() override;
  bool pixelsOverlapPoint(const Ref<FlxBasePoint>& point, int mask = 0xff, FlxCamera* camera = nullptr) override;
  double set_width(double value) override;
  double set_height(double value) override;

 private:
  // Visible part of the sprite along one axis, from "start" to "end". "pixel" is the coordinate in the bitmap that is
  // drawn at "start".
  struct VisibleRange {
    double start, end, pixel;
    void cut(double from, double to);
  };
  static VisibleRange visibleRange(double size, double scroll, double tile, bool repeats);
  void setTransform(FlxMatrix* matrix, FlxCamera* camera);
};

}  // namespace flixel::addons::display
