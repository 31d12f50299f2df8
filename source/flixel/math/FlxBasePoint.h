// A point or vector. The framework needs very many points for a short time, so they come from a pool:
//
//   Ref<FlxBasePoint> p = FlxPoint::get(3, 4);   ...   p->put();
//
// get() skips points that are still referenced elsewhere. So if put() is called too early, that only costs an
// allocation: two objects never share a point by mistake.
#pragma once

#include "runtime/runtime.h"

namespace flixel::math {

class FlxRect;

class FlxBasePoint : public Object {
 public:
  using Self = FlxBasePoint;
  void construct(double x = 0, double y = 0) {
    this->x.value = x;
    this->y.value = y;
  }

  bool _weak = false;  // temporary point: the framework function that it is passed to puts it into the pool
  bool _inPool = false;
  PROPERTY(double, x) = 0;
  PROPERTY(double, y) = 0;
  PROPERTY_ACCESSORS(double, length);
  PROPERTY_READER(double, lengthSquared);
  PROPERTY_ACCESSORS(double, degrees);
  PROPERTY_ACCESSORS(double, radians);

  // set() calls set_x(), then set_y(): subclasses override these setters to react to changes.
  virtual double set_x(double value) { return x.value = value; }
  virtual double set_y(double value) { return y.value = value; }
  virtual Ref<FlxBasePoint> set(double x = 0, double y = 0);
  virtual void put();
  void putWeak() {
    if (_weak) put();
  }
  virtual void destroy() {}

  Ref<FlxBasePoint> add(double x = 0, double y = 0) { return set(this->x + x, this->y + y); }
  Ref<FlxBasePoint> addPoint(const Ref<FlxBasePoint>& point);
  Ref<FlxBasePoint> subtract(double x = 0, double y = 0) { return set(this->x - x, this->y - y); }
  Ref<FlxBasePoint> subtractPoint(const Ref<FlxBasePoint>& point);
  Ref<FlxBasePoint> scale(double x, Null<double> y = {}) { return set(this->x * x, this->y * y.value_or(x)); }
  Ref<FlxBasePoint> scalePoint(const Ref<FlxBasePoint>& point);
  Ref<FlxBasePoint> copyFrom(const Ref<FlxBasePoint>& point);
  Ref<FlxBasePoint> copyTo(Ref<FlxBasePoint> point = nullptr);
  Ref<FlxBasePoint> clone() { return copyTo(); }
  Ref<FlxBasePoint> floor();
  Ref<FlxBasePoint> ceil();
  Ref<FlxBasePoint> round();
  Ref<FlxBasePoint> negate() { return set(-x, -y); }
  Ref<FlxBasePoint> normalize();
  bool equals(const Ref<FlxBasePoint>& point);
  bool isZero();
  double dot(const Ref<FlxBasePoint>& point);
  double distanceTo(const Ref<FlxBasePoint>& point);
  double radiansTo(const Ref<FlxBasePoint>& point);
  double degreesTo(const Ref<FlxBasePoint>& point);
  // Rotate around (0, 0) or around "pivot"; clockwise on the screen.
  Ref<FlxBasePoint> rotateByRadians(double radians);
  Ref<FlxBasePoint> rotateByDegrees(double degrees);
  Ref<FlxBasePoint> pivotRadians(const Ref<FlxBasePoint>& pivot, double radians);
  Ref<FlxBasePoint> pivotDegrees(const Ref<FlxBasePoint>& pivot, double degrees);
  bool inCoords(double x, double y, double width, double height);
  bool inRect(const Ref<FlxRect>& rect);

  double get_length();
  double set_length(double value);
  double get_lengthSquared() { return x * x + y * y; }
  double get_degrees();
  double set_degrees(double value);
  double get_radians();
  double set_radians(double value);
  String toString() override;
};

}  // namespace flixel::math
