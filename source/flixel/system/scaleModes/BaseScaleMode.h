// How the game's picture gets into a window of another size.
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

  Ref<FlxBasePoint> deviceSize = FlxPoint::get();  // the window
  Ref<FlxBasePoint> gameSize = FlxPoint::get();    // the picture in it
  Ref<FlxBasePoint> scale = FlxPoint::get(1, 1);
  Ref<FlxBasePoint> offset = FlxPoint::get();  // its top left
  PROPERTY(FlxHorizontalAlign, horizontalAlign) = FlxHorizontalAlign::CENTER;
  PROPERTY(FlxVerticalAlign, verticalAlign) = FlxVerticalAlign::CENTER;

  virtual void onMeasure(int width, int height);
  // Decides gameSize; may change FlxG.width and height too. A side may be 0.
  virtual void updateGameSize(int width, int height);
  virtual void updateDeviceSize(int width, int height);
  virtual void updateScaleOffset();
  virtual void updateGamePosition();
  virtual FlxHorizontalAlign set_horizontalAlign(FlxHorizontalAlign value);
  virtual FlxVerticalAlign set_verticalAlign(FlxVerticalAlign value);
};

}  // namespace flixel::system::scaleModes
