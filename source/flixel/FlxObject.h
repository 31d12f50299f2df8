// Object with a position and a size that can move and collide.
//
// Width and height are those of the hit box; what is drawn may be larger. Speeds are in pixels per second, angles in
// degrees, clockwise.
#pragma once

#include "flixel/FlxBasic.h"
#include "flixel/math/FlxPoint.h"
#include "flixel/math/FlxRect.h"
#include "flixel/util/FlxDirectionFlags.h"

namespace flixel::path {
class FlxPath;
}

namespace flixel {

using math::FlxBasePoint;
using math::FlxPoint;
using math::FlxRect;

// Condition under which an object is carried along by another object that it touches, such as a moving platform.
struct CollisionDragType : Abstract {
  static constexpr int NEVER = 0;
  static constexpr int ALWAYS = 1;
  static constexpr int IMMOVABLE = 2;  // if the other object is immovable
  static constexpr int HEAVIER = 3;    // if the other object is immovable or has more mass
};

class FlxObject : public FlxBasic {
 public:
  using Self = FlxObject;
  void construct(double x = 0, double y = 0, double width = 0, double height = 0);

  // Default of pixelPerfectPosition.
  static inline bool defaultPixelPerfectPosition = false;
  // Tolerance in pixels: separate() ignores overlaps that are deeper than this plus the objects' movement in this
  // frame.
  static inline double SEPARATE_BIAS = 4;

  PROPERTY(double, x) = 0;
  PROPERTY(double, y) = 0;
  PROPERTY_FULL(double, width) = 0;
  PROPERTY_FULL(double, height) = 0;
  PROPERTY(double, angle) = 0;
  PROPERTY(bool, moves) = true;  // false: velocity and acceleration are ignored
  PROPERTY(bool, immovable) = false;
  PROPERTY_ACCESSORS(bool, solid);
  PROPERTY(Null<bool>, pixelPerfectRender);  // null: the camera's setting
  bool pixelPerfectPosition = defaultPixelPerfectPosition;

  // Share of the camera's scroll that applies to the object: 0 fixes it on the screen, 1 in the world (parallax).
  Lazy<FlxBasePoint> scrollFactor;
  Lazy<FlxBasePoint> velocity;
  Lazy<FlxBasePoint> acceleration;
  Lazy<FlxBasePoint> drag;
  Lazy<FlxBasePoint> maxVelocity;
  Lazy<FlxBasePoint> last;  // position before this frame's update
  double angularVelocity = 0;
  double angularAcceleration = 0;
  double angularDrag = 0;
  double maxAngular = 10000;
  double mass = 1;
  double elasticity = 0;
  double health = 1;
  int collisionXDrag = CollisionDragType::IMMOVABLE;
  int collisionYDrag = CollisionDragType::NEVER;
  int touching = util::FlxDirectionFlags::NONE;
  int wasTouching = util::FlxDirectionFlags::NONE;
  PROPERTY(int, allowCollisions) = util::FlxDirectionFlags::ANY;
  PROPERTY(Ref<path::FlxPath>, path);  // moves the object while the path is active

  void destroy() override;
  void update(double elapsed) override;
  virtual void updateMotion(double elapsed);
  virtual void reset(double x, double y);  // revives the object at this position, with velocity 0
  virtual void hurt(double damage);

  virtual void setPosition(double x = 0, double y = 0);
  virtual void setSize(double width, double height);
  Ref<FlxObject> screenCenter(int axes = 0x11);  // the default is FlxAxes::XY
  Ref<FlxBasePoint> getPosition(Ref<FlxBasePoint> result = nullptr);
  Ref<FlxBasePoint> getMidpoint(Ref<FlxBasePoint> point = nullptr);
  Ref<FlxRect> getHitbox(Ref<FlxRect> rect = nullptr);
  // Position in a camera's view: scroll is subtracted, zoom isn't applied.
  virtual Ref<FlxBasePoint> getScreenPosition(Ref<FlxBasePoint> result = nullptr, FlxCamera* camera = nullptr);
  virtual bool isOnScreen(FlxCamera* camera = nullptr);
  virtual bool isPixelPerfectRender(FlxCamera* camera = nullptr);
  virtual Ref<FlxRect> getRotatedBounds(Ref<FlxRect> newRect = nullptr);

  // Returns whether the object overlaps another object, or any member of a group. "inScreenSpace" compares positions in
  // the camera's view, not in the world.
  virtual bool overlaps(FlxBasic* objectOrGroup = nullptr, bool inScreenSpace = false, FlxCamera* camera = nullptr);
  virtual bool overlapsAt(double x, double y, FlxBasic* objectOrGroup = nullptr, bool inScreenSpace = false,
                          FlxCamera* camera = nullptr);
  virtual bool overlapsPoint(const Ref<FlxBasePoint>& point, bool inScreenSpace = false, FlxCamera* camera = nullptr);
  bool inWorldBounds();
  bool isTouching(int direction) { return (touching & direction) != 0; }
  bool justTouched(int direction) { return (touching & direction) != 0 && (wasTouching & direction) == 0; }
  // Push two overlapping objects apart and exchange their speeds. Return false if the objects didn't overlap.
  static bool separate(FlxObject* object1, FlxObject* object2);
  static bool separateX(FlxObject* object1, FlxObject* object2);
  static bool separateY(FlxObject* object1, FlxObject* object2);
  // Updates "touching" of both objects without moving them.
  static bool updateTouchingFlags(FlxObject* object1, FlxObject* object2);

  virtual double set_x(double value) { return x.value = value; }
  virtual double set_y(double value) { return y.value = value; }
  virtual double get_width() { return width.value; }
  virtual double set_width(double value) { return width.value = value; }
  virtual double get_height() { return height.value; }
  virtual double set_height(double value) { return height.value = value; }
  virtual double set_angle(double value) { return angle.value = value; }
  virtual bool set_moves(bool value) { return moves.value = value; }
  virtual bool set_immovable(bool value) { return immovable.value = value; }
  virtual bool get_solid() { return (allowCollisions & util::FlxDirectionFlags::ANY) != 0; }
  virtual bool set_solid(bool value);
  virtual int set_allowCollisions(int value) { return allowCollisions.value = value; }
  virtual Null<bool> set_pixelPerfectRender(Null<bool> value) { return pixelPerfectRender.value = value; }
  virtual Ref<path::FlxPath> set_path(const Ref<path::FlxPath>& value);
  String toString() override;

 protected:
  void initMotionVars();
  // Default points (0, 0) and (1, 1) of the Lazy members: shared by all objects, copied at the first access.
  static const Ref<FlxBasePoint>& zero();
  static const Ref<FlxBasePoint>& one();
  // Clears the field, and returns the point to the pool unless something else uses it.
  static void releasePoint(Lazy<FlxBasePoint>& point);
};

}  // namespace flixel
