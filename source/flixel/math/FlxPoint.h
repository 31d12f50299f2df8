// Static functions for points: the pool, and operators as functions (plusOp(a, b) is a + b).
#pragma once

#include "flixel/math/FlxBasePoint.h"
#include "openfl/geom/Point.h"

namespace flixel::math {

struct FlxPoint : Abstract {
  static constexpr double EPSILON = 0.0000001;
  static constexpr double EPSILON_SQUARED = EPSILON * EPSILON;
  // Scratch points; valid only until the next call into the framework.
  static const Ref<FlxBasePoint> _point1;
  static const Ref<FlxBasePoint> _point2;
  static const Ref<FlxBasePoint> _point3;

  static Ref<FlxBasePoint> construct(double x = 0, double y = 0) { return make<FlxBasePoint>(x, y); }
  static Ref<FlxBasePoint> get(double x = 0, double y = 0);
  static Ref<FlxBasePoint> weak(double x = 0, double y = 0);
  HIDDEN static int pooled();  // number of free points in the pool

  static Ref<FlxBasePoint> plusOp(const Ref<FlxBasePoint>& a, const Ref<FlxBasePoint>& b);
  static Ref<FlxBasePoint> minusOp(const Ref<FlxBasePoint>& a, const Ref<FlxBasePoint>& b);
  static Ref<FlxBasePoint> scaleOp(const Ref<FlxBasePoint>& a, double factor);
  static Ref<FlxBasePoint> divideOp(const Ref<FlxBasePoint>& a, double divisor);
  static Ref<FlxBasePoint> plusEqualOp(const Ref<FlxBasePoint>& a, const Ref<FlxBasePoint>& b);
  static Ref<FlxBasePoint> minusEqualOp(const Ref<FlxBasePoint>& a, const Ref<FlxBasePoint>& b);
  static Ref<FlxBasePoint> scaleEqualOp(const Ref<FlxBasePoint>& a, double factor);
  // The same operators, where one of the points is an openfl::geom::Point.
  static Ref<FlxBasePoint> plusFlashOp(const Ref<FlxBasePoint>& a, const Ref<openfl::geom::Point>& b);
  static Ref<FlxBasePoint> minusFlashOp(const Ref<FlxBasePoint>& a, const Ref<openfl::geom::Point>& b);
  static Ref<FlxBasePoint> minusFlashOp2(const Ref<openfl::geom::Point>& a, const Ref<FlxBasePoint>& b);
  static Ref<FlxBasePoint> plusEqualFlashOp(const Ref<FlxBasePoint>& a, const Ref<openfl::geom::Point>& b);
  static Ref<FlxBasePoint> minusEqualFlashOp(const Ref<FlxBasePoint>& a, const Ref<openfl::geom::Point>& b);
};

}  // namespace flixel::math
