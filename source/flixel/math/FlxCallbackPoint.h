// A point that calls a function when it changes. Sprite groups use it to pass changes on to their members.
#pragma once

#include "flixel/math/FlxBasePoint.h"

namespace flixel::math {

class FlxCallbackPoint : public FlxBasePoint {
 public:
  // Each callback is called with the point. set() calls setXY if it is given, else setX and setY. If only setX is
  // given, every change calls setX.
  void construct(const Function& setX, const Function& setY = {}, const Function& setXY = {}) {
    _setXCallback = setX;
    _setYCallback = setY ? setY : setX;
    _setXYCallback = setXY ? setXY : !setY ? setX : Function();
  }

  Function _setXCallback;
  Function _setYCallback;
  Function _setXYCallback;

  double set_x(double value) override {
    x.value = value;
    if (_setXCallback) _setXCallback(Ref<FlxBasePoint>(this));
    return value;
  }
  double set_y(double value) override {
    y.value = value;
    if (_setYCallback) _setYCallback(Ref<FlxBasePoint>(this));
    return value;
  }
  Ref<FlxBasePoint> set(double x = 0, double y = 0) override {
    if (!_setXYCallback) return FlxBasePoint::set(x, y);
    this->x.value = x;
    this->y.value = y;
    _setXYCallback(Ref<FlxBasePoint>(this));
    return this;
  }
  void put() override {}  // never pooled, because its owner keeps it
  void destroy() override { _setXCallback = _setYCallback = _setXYCallback = nullptr; }
};

}  // namespace flixel::math
