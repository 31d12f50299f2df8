// Tweens that move an object. Each is started by a function of FlxTween with the same name.
#pragma once

#include "flixel/math/FlxPoint.h"
#include "flixel/tweens/FlxTween.h"

namespace flixel::tweens::motion {

using math::FlxBasePoint;

class Motion : public FlxTween {
 public:
  double x = 0, y = 0;

  virtual Ref<Motion> setObject(const Ref<FlxObject>& object);
  bool isTweenOf(const Value& object, const String& field = nullptr) override;
  HIDDEN Value target() const override;
  void destroy() override;

 protected:
  // Sets the object and the duration. If "useDuration" is false, the duration is computed from the speed.
  void prepare(const Ref<FlxObject>& object, double length, double durationOrSpeed, bool useDuration);
  void begin() override;
  void apply() override;
  virtual void place() {}  // computes x and y from "scale"

 private:
  Ref<FlxObject> object_;
  void restoreImmovable();
  Null<bool> wasImmovable_;  // set while the tween moves the object: the value to restore
};

class LinearMotion : public Motion {
 public:
  virtual Ref<LinearMotion> tween(const Ref<FlxObject>& object, double fromX, double fromY, double toX, double toY,
                                  double durationOrSpeed, bool useDuration = true);

 protected:
  void place() override;

 private:
  double fromX_ = 0, fromY_ = 0, toX_ = 0, toY_ = 0;
};

class CubicMotion : public Motion {
 public:
  virtual Ref<CubicMotion> tween(const Ref<FlxObject>& object, double fromX, double fromY, double aX, double aY,
                                 double bX, double bY, double toX, double toY, double duration);

 protected:
  void place() override;

 private:
  double x_[4] = {}, y_[4] = {};
};

class QuadMotion : public Motion {
 public:
  virtual Ref<QuadMotion> tween(const Ref<FlxObject>& object, double fromX, double fromY, double controlX,
                                double controlY, double toX, double toY, double durationOrSpeed,
                                bool useDuration = true);

 protected:
  void place() override;

 private:
  double x_[3] = {}, y_[3] = {};
};

class CircularMotion : public Motion {
 public:
  double angle = 0;  // in degrees
  virtual Ref<CircularMotion> tween(const Ref<FlxObject>& object, double centerX, double centerY, double radius,
                                    double angle, bool clockwise, double durationOrSpeed, bool useDuration = true);

 protected:
  void place() override;

 private:
  double centerX_ = 0, centerY_ = 0, radius_ = 0, startAngle_ = 0;
  int direction_ = 1;
};

// Moves along straight lines from point to point, with the same speed on each line.
class LinearPath : public Motion {
 public:
  Array<Ref<FlxBasePoint>> points = Array<Ref<FlxBasePoint>>::make();
  virtual Ref<LinearPath> tween(const Ref<FlxObject>& object, const Array<Ref<FlxBasePoint>>& points,
                                double durationOrSpeed, bool useDuration = true);

 protected:
  void place() override;
  // A part (segment) of the path is the line or curve between two points. position() returns the index of the current
  // part's first point, and the progress within the part.
  virtual int pointsInPart() const { return 1; }
  virtual double lengthOf(int point) const;
  std::pair<int, double> position() const;

 private:
  std::vector<double> ends_;  // for each part: the path's length up to the end of the part
};

// Moves along quadratic Bézier curves between the points with an even index. The points with an odd index are the
// control points.
class QuadPath : public LinearPath {
 protected:
  void place() override;
  int pointsInPart() const override { return 2; }
  double lengthOf(int point) const override;
};

}  // namespace flixel::tweens::motion
