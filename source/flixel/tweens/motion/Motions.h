// The tweens that move an object, each started by the function of its name in FlxTween.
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
  // Speeds become durations.
  void prepare(const Ref<FlxObject>& object, double length, double durationOrSpeed, bool useDuration);
  void begin() override;
  void apply() override;
  virtual void place() {}  // x and y from "scale"

 private:
  Ref<FlxObject> object_;
  void letGo();
  Null<bool> wasImmovable_;  // while this leads the object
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

// From point to point, with the same speed on every part.
class LinearPath : public Motion {
 public:
  Array<Ref<FlxBasePoint>> points = Array<Ref<FlxBasePoint>>::make();
  virtual Ref<LinearPath> tween(const Ref<FlxObject>& object, const Array<Ref<FlxBasePoint>>& points,
                                double durationOrSpeed, bool useDuration = true);

 protected:
  void place() override;
  // The length of each part, and "scale" as a part with the share of it that is done.
  virtual int pointsInPart() const { return 1; }
  virtual double lengthOf(int point) const;
  std::pair<int, double> position() const;

 private:
  std::vector<double> ends_;  // of the parts, as lengths from the start
};

// Points at odd places are the control points of curves between those at even places.
class QuadPath : public LinearPath {
 protected:
  void place() override;
  int pointsInPart() const override { return 2; }
  double lengthOf(int point) const override;
};

}  // namespace flixel::tweens::motion
