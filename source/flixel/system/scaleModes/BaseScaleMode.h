// Scales and aligns the game in its window.
#pragma once

#include "flixel/math/FlxPoint.h"
#include "flixel/system/scaleModes/FlxHorizontalAlign.h"

namespace flixel::system::scaleModes {

using math::FlxBasePoint;
using math::FlxPoint;

class BaseScaleMode : public Object {
 public:
  using Self = BaseScaleMode;
  void construct() {}

  Ref<FlxBasePoint> deviceSize = FlxPoint::get();  // size of the window
  Ref<FlxBasePoint> gameSize = FlxPoint::get();    // size of the game in the window
  Ref<FlxBasePoint> scale = FlxPoint::get(1, 1);
  Ref<FlxBasePoint> offset = FlxPoint::get();  // position of the game in the window
  PROPERTY(FlxHorizontalAlign, horizontalAlign) = FlxHorizontalAlign::CENTER;
  PROPERTY(FlxVerticalAlign, verticalAlign) = FlxVerticalAlign::CENTER;

  virtual void onMeasure(int width, int height);
  // Sets gameSize, and may change FlxG.width and FlxG.height. "width" and "height" are the window's size, and may be 0.
  virtual void updateGameSize(int width, int height);
  virtual void updateDeviceSize(int width, int height);
  virtual void updateScaleOffset();
  virtual void updateGamePosition();
  virtual FlxHorizontalAlign set_horizontalAlign(FlxHorizontalAlign value);
  virtual FlxVerticalAlign set_verticalAlign(FlxVerticalAlign value);
};

}  // namespace flixel::system::scaleModes
