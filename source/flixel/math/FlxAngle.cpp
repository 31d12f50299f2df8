/*
 * Computes angles to objects, points and the mouse, converts between polar and Cartesian
 * coordinates, and steers sprites with the results. The static helpers angleTo() and move()
 * measure from the centre of the object, and the public functions mostly just supply the target.
 * FlxVelocity's acceleration functions get their direction from FlxAngle and meet in
 * accelerateFromAngle().
 */
#include "flixel/math/FlxAngle.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/FlxSprite.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/math/FlxVelocity.h"

namespace flixel::math {

// The result lies between -180 and 180: 270 becomes -90. Halfway cases go to the even multiple of
// 360, so 180 stays 180 but 540 becomes -180.
double FlxAngle::wrapAngle(double degrees) { return std::remainder(degrees, 360); }

double FlxAngle::angleFromOrigin(double x, double y, bool asDegrees) {
  // 0 points right and, as y grows downwards on the screen, 90 degrees points down. For x and y
  // both 0 the result is 0.
  return std::atan2(y, x) * (asDegrees ? TO_DEG : 1);
}

static double angleTo(const Ref<FlxObject>& object, double x, double y, bool asDegrees) {
  // An object at (10, 20) that is 20 wide and 40 high is measured from (20, 40).
  return FlxAngle::angleFromOrigin(x - object->x - object->width / 2, y - object->y - object->height / 2, asDegrees);
}

double FlxAngle::angleBetween(const Ref<FlxSprite>& a, const Ref<FlxSprite>& b, bool asDegrees) {
  return angleTo(a, b->x + b->width / 2, b->y + b->height / 2, asDegrees);
}

double FlxAngle::angleBetweenPoint(const Ref<FlxSprite>& sprite, const Ref<FlxBasePoint>& target, bool asDegrees) {
  double angle = angleTo(sprite, target->x, target->y, asDegrees);
  // Weak points go back to the pool here, so the coordinates have to be read before.
  target->putWeak();
  return angle;
}

double FlxAngle::angleBetweenMouse(const Ref<FlxObject>& object, bool asDegrees) {
  return angleTo(object, FlxG::mouse->x, FlxG::mouse->y, asDegrees);
}

// Overwrites and returns the given point, or takes one from the pool. A radius of 10 at 90 degrees
// gives about (0, 10).
Ref<FlxBasePoint> FlxAngle::getCartesianCoords(double radius, double degrees, const Ref<FlxBasePoint>& point) {
  Ref<FlxBasePoint> result = point ? point : FlxPoint::get();
  return result->set(radius * std::cos(degrees * TO_RAD), radius * std::sin(degrees * TO_RAD));
}

Ref<FlxBasePoint> FlxAngle::getPolarCoords(double x, double y, const Ref<FlxBasePoint>& point) {
  Ref<FlxBasePoint> result = point ? point : FlxPoint::get();
  // x holds the radius and y the angle in degrees: (3, 4) becomes 5 and about 53.13.
  return result->set(std::hypot(x, y), std::atan2(y, x) * TO_DEG);
}

static void move(const Ref<FlxSprite>& source, double x, double y, double speed, int maxTime) {
  double dx = x - source->x - source->width / 2, dy = y - source->y - source->height / 2;
  double distance = std::hypot(dx, dy);
  // A positive maxTime, in milliseconds, replaces the speed: 300 pixels in 1500 ms give 200 pixels
  // per second.
  if (maxTime > 0) speed = distance / (maxTime / 1000.0);
  // At a distance of 0 there is no direction and the division would give NaN, so the sprite is
  // stopped instead.
  if (distance > 0)
    source->velocity->set(dx / distance * speed, dy / distance * speed);
  else
    source->velocity->set();
}

void FlxVelocity::moveTowardsObject(const Ref<FlxSprite>& source, const Ref<FlxSprite>& dest, double speed,
                                    int maxTime) {
  move(source, dest->x + dest->width / 2, dest->y + dest->height / 2, speed, maxTime);
}

void FlxVelocity::moveTowardsPoint(const Ref<FlxSprite>& source, const Ref<FlxBasePoint>& target, double speed,
                                   int maxTime) {
  move(source, target->x, target->y, speed, maxTime);
  target->putWeak();
}

void FlxVelocity::moveTowardsMouse(const Ref<FlxSprite>& source, double speed, int maxTime) {
  move(source, FlxG::mouse->x, FlxG::mouse->y, speed, maxTime);
}

// Takes radians, unlike velocityFromAngle().
void FlxVelocity::accelerateFromAngle(const Ref<FlxSprite>& source, double radians, double acceleration,
                                      double maxSpeed, bool resetVelocity) {
  double dx = std::cos(radians), dy = std::sin(radians);
  if (resetVelocity) source->velocity->set();
  source->acceleration->set(dx * acceleration, dy * acceleration);
  // The limits are per axis and carry no direction, hence the absolute values: at an angle of pi,
  // cos is -1, and a maxSpeed of 100 still gives 100 for x.
  source->maxVelocity->set(std::fabs(dx * maxSpeed), std::fabs(dy * maxSpeed));
}

void FlxVelocity::accelerateTowardsObject(const Ref<FlxSprite>& source, const Ref<FlxSprite>& dest, double acceleration,
                                          double maxSpeed) {
  // Keeps the present velocity, so a moving sprite turns gradually. The direction is computed
  // once; to follow a moving target, call this again.
  accelerateFromAngle(source, FlxAngle::angleBetween(source, dest), acceleration, maxSpeed, false);
}
void FlxVelocity::accelerateTowardsPoint(const Ref<FlxSprite>& source, const Ref<FlxBasePoint>& target,
                                         double acceleration, double maxSpeed) {
  accelerateFromAngle(source, FlxAngle::angleBetweenPoint(source, target), acceleration, maxSpeed, false);
}
void FlxVelocity::accelerateTowardsMouse(const Ref<FlxSprite>& source, double acceleration, double maxSpeed) {
  accelerateFromAngle(source, FlxAngle::angleBetweenMouse(source), acceleration, maxSpeed, false);
}

Ref<FlxBasePoint> FlxVelocity::velocityFromAngle(double degrees, double speed) {
  // The speed serves as the radius: 90 degrees at speed 50 give about (0, 50).
  return FlxAngle::getCartesianCoords(speed, degrees);
}

}  // namespace flixel::math
