// A picture repeated within a rectangle, which may start anywhere in it.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel::addons::display {

class FlxTiledSprite : public FlxSprite {
 public:
  using Self = FlxTiledSprite;
  void construct(const Value& graphic = {}, double width = 0, double height = 0, bool repeatX = true,
                 bool repeatY = true);

  PROPERTY(double, scrollX) = 0;  // of the pattern, in pixels
  PROPERTY(double, scrollY) = 0;
  PROPERTY(bool, repeatX) = true;
  PROPERTY(bool, repeatY) = true;

  Ref<FlxSprite> loadGraphic(const Value& graphic, bool animated = false, int frameWidth = 0, int frameHeight = 0,
                             bool unique = false, const String& key = nullptr) override;
  void draw() override;
  void destroy() override;
  virtual double set_scrollX(double value);
  virtual double set_scrollY(double value);
  virtual bool set_repeatX(bool value);
  virtual bool set_repeatY(bool value);
  double set_width(double value) override;
  double set_height(double value) override;

 private:
  void regenerate();
  Ref<openfl::display::BitmapData> tile_;
  bool stale_ = true;
};

}  // namespace flixel::addons::display
