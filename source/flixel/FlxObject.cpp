/*
 * Moves objects and resolves their collisions. update() stores the position in last, then lets the
 * path and updateMotion() change it; the collision code compares the two to find how far and from
 * which side objects have met. Separation and updateTouchingFlags() both rely on computeOverlap(),
 * which also sets the touching flags, so they belong after the update() of both objects. The
 * motion points start as defaults shared between objects, so they are read with peek() where
 * possible and replaced or written through Lazy.
 */
#include "flixel/FlxObject.h"

#include <cmath>

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/group/FlxTypedGroup.h"
#include "flixel/math/FlxVelocity.h"
#include "flixel/path/FlxPath.h"
#include "flixel/tile/FlxTilemap.h"
#include "runtime/Stack.h"

namespace flixel {

using math::FlxVelocity;
using util::FlxDirectionFlags;

void FlxObject::construct(double x, double y, double width, double height) {
  FlxBasic::construct();
  // A type that a subclass has already set is kept.
  flixelType = flixelType ? flixelType : FlxType::OBJECT;
  initMotionVars();
  this->x = x;
  this->y = y;
  this->width = width;
  this->height = height;
  if (x != 0 || y != 0) last->set(x, y);  // or collisions would see a movement from 0, 0
}

const Ref<FlxBasePoint>& FlxObject::zero() {
  static const Ref<FlxBasePoint> point = Lazy<FlxBasePoint>::sharedDefault();
  return point;
}

const Ref<FlxBasePoint>& FlxObject::one() {
  static const Ref<FlxBasePoint> point = Lazy<FlxBasePoint>::sharedDefault(1.0, 1.0);
  return point;
}

// Sharing these points spares each object six allocations until it changes one of them.
void FlxObject::initMotionVars() {
  static const Ref<FlxBasePoint> fast = Lazy<FlxBasePoint>::sharedDefault(10000.0, 10000.0);
  scrollFactor.value = one();
  velocity.value = acceleration.value = drag.value = last.value = zero();
  maxVelocity.value = fast;
}

void FlxObject::destroy() {
  FlxBasic::destroy();
  // Goes through set_path(), which also clears the path's link back to this object.
  path = nullptr;
  for (Lazy<FlxBasePoint>* point : {&scrollFactor, &velocity, &acceleration, &drag, &maxVelocity, &last})
    releasePoint(*point);
}

void FlxObject::releasePoint(Lazy<FlxBasePoint>& point) {
  // Only an unshared point without other holders goes back to the pool; a script may still keep a
  // reference to velocity, for example. The null set afterwards is how update() notices a
  // destroyed object.
  if (point && !point.isShared() && point->references() == 1) point->put();
  point = nullptr;
}

void FlxObject::update(double elapsed) {
  if (!last) return;  // a subclass's update() destroyed the object, then called this method
  FlxBasePoint& before = *last;
  before.x.value = x.value;
  before.y.value = y.value;
  if (path.value) {
    // The Ref keeps the path alive while it runs, since its onComplete may remove it from the
    // object.
    Ref<path::FlxPath>(path.value)->update(elapsed);
    if (!velocity) return;  // destroyed by the path's onComplete
  }
  if (moves.value) updateMotion(elapsed);
  // The contacts found since the last update become the previous ones; the collision checks that
  // follow fill touching again.
  wasTouching = touching;
  touching = FlxDirectionFlags::NONE;
}

// Moves and rotates the object with the average of the old and the new speed (trapezoidal rule), so that the movement
// doesn't depend on the frame rate.
void FlxObject::updateMotion(double elapsed) {
  if (angularVelocity != 0 || angularAcceleration != 0) {
    double reached =
        FlxVelocity::computeVelocity(angularVelocity, angularAcceleration, angularDrag, maxAngular, elapsed);
    double change = 0.5 * (reached - angularVelocity);
    // Between the two additions angularVelocity holds the average speed, used for the rotation;
    // after the second one it holds the speed reached.
    angularVelocity += change;
    angle = angle + angularVelocity * elapsed;
    angularVelocity += change;
  }
  auto move = [&](double& speed, double push, double slow, double limit) {
    // From speed 0 with acceleration 100 over 0.1 s, the speed reaches 10 and change is 5, so the
    // object moves 5 * 0.1 = 0.5 and leaves with speed 10.
    double change = 0.5 * (FlxVelocity::computeVelocity(speed, push, slow, limit, elapsed) - speed);
    double way = (speed + change) * elapsed;
    speed += 2 * change;
    return way;
  };
  // No references to these points: the setter of x or y may be a script that replaces them.
  if (velocity.peek().x.value != 0 || acceleration.peek().x.value != 0) {
    double speed = velocity.peek().x;
    double way = move(speed, acceleration.peek().x, drag.peek().x, maxVelocity.peek().x);
    // Written only if it differs, so that an object at constant speed doesn't touch its point. It
    // is written before x, so a setter of x that stops the object has the last word.
    if (speed != velocity.peek().x.value) velocity->x = speed;
    x = x + way;
  }
  if (velocity.peek().y.value != 0 || acceleration.peek().y.value != 0) {
    double speed = velocity.peek().y;
    double way = move(speed, acceleration.peek().y, drag.peek().y, maxVelocity.peek().y);
    if (speed != velocity.peek().y.value) velocity->y = speed;
    y = y + way;
  }
}

// Acceleration, drag and health aren't reset here.
void FlxObject::reset(double newX, double newY) {
  touching = wasTouching = FlxDirectionFlags::NONE;
  setPosition(newX, newY);
  // Otherwise the next collision check would take the jump for a movement and sweep the whole way.
  // Reads x and y back, because their setters may have changed the values.
  last->set(x, y);
  velocity->set();
  revive();
}

// Negative damage heals, without an upper limit. kill() is called at exactly 0 too, and again for
// each further hit below that.
void FlxObject::hurt(double damage) {
  health -= damage;
  if (health <= 0) kill();
}

void FlxObject::setPosition(double newX, double newY) {
  x = newX;
  y = newY;
}

void FlxObject::setSize(double newWidth, double newHeight) {
  width = newWidth;
  height = newHeight;
}

Ref<FlxObject> FlxObject::screenCenter(int axes) {
  // Bit 0x01 stands for x and 0x10 for y, so 0x11 centers both. An object 100 wide in a game 640
  // wide gets x = 270. The camera's scroll isn't considered.
  if (axes & 0x01) x = (FlxG::width - width) / 2;
  if (axes & 0x10) y = (FlxG::height - height) / 2;
  return this;
}

// Fills the given point, or one from the pool, which the caller can put back after use.
Ref<FlxBasePoint> FlxObject::getPosition(Ref<FlxBasePoint> result) {
  return result ? result->set(x, y) : FlxPoint::get(x, y);
}

Ref<FlxBasePoint> FlxObject::getMidpoint(Ref<FlxBasePoint> point) {
  double middleX = x + width * 0.5, middleY = y + height * 0.5;
  return point ? point->set(middleX, middleY) : FlxPoint::get(middleX, middleY);
}

Ref<FlxRect> FlxObject::getHitbox(Ref<FlxRect> rect) {
  return (rect ? rect : FlxRect::get())->set(x, y, width, height);
}

bool FlxObject::isPixelPerfectRender(FlxCamera* camera) {
  // The object's own setting wins, even if it is false; the camera's counts only if the object has
  // none.
  if (pixelPerfectRender.value) return *pixelPerfectRender.value;
  return camera && camera->pixelPerfectRender.value_or(false);
}

Ref<FlxBasePoint> FlxObject::getScreenPosition(Ref<FlxBasePoint> result, FlxCamera* camera) {
  Ref<FlxCamera> fallback;
  // fallback owns the default camera for the rest of the method, because camera is only a raw
  // pointer.
  if (!camera) camera = (fallback = get_camera()).get();
  if (!result) result = FlxPoint::get();
  double px = x, py = y;
  if (pixelPerfectPosition) {
    px = std::floor(px);
    py = std::floor(py);
  }
  if (!camera) return result->set(px, py);
  const FlxBasePoint &scroll = *camera->scroll, &factor = scrollFactor.peek();
  // With x 300, scroll 100 and factor 0.5 the result is 250. Factor 0 fixes the object to the
  // screen.
  result->set(px - scroll.x.value * factor.x.value, py - scroll.y.value * factor.y.value);
  Ref<FlxBasePoint> altered = camera->alterScreenPosition(this, result);
  return altered ? altered : result;  // a script's override may change the point and return null
}

bool FlxObject::isOnScreen(FlxCamera* camera) {
  Ref<FlxCamera> fallback;
  if (!camera) camera = (fallback = get_camera()).get();
  if (!camera) return false;
  Ref<FlxBasePoint> place = getScreenPosition(FlxPoint::get(), camera);
  bool visible = camera->containsPoint(place, width, height);
  place->put();
  return visible;
}

Ref<FlxRect> FlxObject::getRotatedBounds(Ref<FlxRect> newRect) {
  Ref<FlxRect> box = getHitbox(std::move(newRect));
  // Turns the hitbox around its center; box is both the source and the result.
  return box->getRotatedBounds(angle, FlxPoint::weak(width * 0.5, height * 0.5), box);
}

namespace {

// Returns whether the test is true for the object, or for any object in the group and its subgroups.
template <class Test>
bool any(FlxBasic* basic, Test test) {
  if (!basic) return false;
  checkStack();
  if (group::FlxTypedGroup* group = group::groupOf(basic)) {
    // Held in a local and measured anew in each round, because the test may run scripts that
    // change or destroy the group.
    Array<Ref<FlxBasic>> members = group->members;
    for (int i = 0; members && i < members.length(); ++i) {
      Ref<FlxBasic> member = members[i];
      // Only members are checked for exists; an object passed in directly is tested in any case.
      if (member && member->exists && any(member.get(), test)) return true;
    }
    return false;
  }
  auto* object = dynamic_cast<FlxObject*>(basic);
  return object && test(object);
}

// Strict comparisons: boxes that merely share an edge, such as x 0 with width 10 and x 10, don't
// cross.
bool crossing(double x1, double y1, double w1, double h1, double x2, double y2, double w2, double h2) {
  return x1 + w1 > x2 && x1 < x2 + w2 && y1 + h1 > y2 && y1 < y2 + h2;
}

}  // namespace

bool FlxObject::overlaps(FlxBasic* objectOrGroup, bool inScreenSpace, FlxCamera* camera) {
  return overlapsAt(x, y, objectOrGroup, inScreenSpace, camera);
}

bool FlxObject::overlapsAt(double atX, double atY, FlxBasic* objectOrGroup, bool inScreenSpace, FlxCamera* camera) {
  double w = width, h = height;
  // If the other object is a tilemap, only its solid tiles count, not its bounding box.
  auto asMap = [&](FlxObject* object) {
    // The map tests this object where it really is, so the map is shifted the opposite way
    // instead: with x 50 and atX 60, it is tested 10 further left.
    return object->flixelType == FlxType::TILEMAP &&
           object->overlapsAt(object->x - (atX - x), object->y - (atY - y), this, inScreenSpace, camera);
  };
  if (!inScreenSpace) {
    return any(objectOrGroup, [&](FlxObject* object) {
      if (object->flixelType == FlxType::TILEMAP) return asMap(object);
      // The group may contain this object, which must not count as overlapping itself.
      return object != this && crossing(atX, atY, w, h, object->x, object->y, object->width, object->height);
    });
  }
  Ref<FlxBasePoint> own = getScreenPosition(FlxPoint::get(), camera), other = FlxPoint::get();
  // getScreenPosition() knows only the real position, so the difference to the tested one is added
  // here.
  own->add(atX - x, atY - y);
  bool found = any(objectOrGroup, [&](FlxObject* object) {
    if (object->flixelType == FlxType::TILEMAP) return asMap(object);
    object->getScreenPosition(other, camera);
    return object != this && crossing(own->x, own->y, w, h, other->x, other->y, object->width, object->height);
  });
  own->put();
  other->put();
  return found;
}

bool FlxObject::overlapsPoint(const Ref<FlxBasePoint>& point, bool inScreenSpace, FlxCamera* camera) {
  double px = point->x, py = point->y;
  // Comes after the coordinates are read, because a weak point returns to the pool here and may be
  // reused.
  point->putWeak();
  double left = x, top = y;
  if (inScreenSpace) {
    Ref<FlxCamera> view = camera ? Ref<FlxCamera>(camera) : get_camera();
    Ref<FlxBasePoint> place = getScreenPosition(FlxPoint::get(), view);
    // Adding the scroll gives the world position at which the object appears. With x 300, scroll
    // 100 and factor 0.5 it is 250 on the screen, so left is 350.
    left = place->x + (view ? view->scroll->x.value : 0);
    top = place->y + (view ? view->scroll->y.value : 0);
    place->put();
  }
  // The left and top edges belong to the object, the right and bottom ones don't, so a point on
  // the border of two adjoining objects hits only one.
  return px >= left && px < left + width && py >= top && py < top + height;
}

bool FlxObject::inWorldBounds() {
  const FlxRect& world = *FlxG::worldBounds;
  return crossing(x, y, width, height, world.x, world.y, world.width, world.height);
}

Ref<path::FlxPath> FlxObject::set_path(const Ref<path::FlxPath>& value) {
  // Keeps the path alive: value may refer to the previous owner's field, which is cleared below.
  Ref<path::FlxPath> next = value;
  // If the same path is set again, this clears its object first, so the next check doesn't detach
  // it.
  if (path.value) path.value->object = nullptr;
  // A path moves only one object: remove the path from its previous object.
  if (next && next->object) next->object->path.value = nullptr;
  if (next) next->object = this;
  // Writes the field itself, as assigning to the property would call this setter again.
  return path.value = next;
}

bool FlxObject::set_solid(bool value) {
  // Replaces all flags, so a choice of single sides, such as UP for a one-way platform, is lost.
  allowCollisions = value ? FlxDirectionFlags::ANY : FlxDirectionFlags::NONE;
  return value;
}

namespace {

template <class T>
double along(const T& at, bool horizontal) {
  return horizontal ? at.x.value : at.y.value;
}
double size(FlxObject* object, bool horizontal) { return horizontal ? object->get_width() : object->get_height(); }

// Returns how far two objects overlap along one axis after their last movement, and sets the flags of the colliding
// sides in "touching" of both objects. Returns 0 if the objects don't overlap, or if one of these sides can't collide.
double computeOverlap(FlxObject* a, FlxObject* b, bool horizontal, bool checkLimit) {
  double lastA = along(*a->last, horizontal), lastB = along(*b->last, horizontal);
  double atA = along(*a, horizontal), atB = along(*b, horizontal);
  double deltaA = atA - lastA, deltaB = atB - lastB;
  // Objects that moved equally, or not at all, haven't approached each other, so they aren't
  // separated even if they overlap.
  if (deltaA == deltaB) return 0;
  // The objects can only have collided if their swept areas overlap (the areas that they have moved through).
  double sizeA = size(a, horizontal), sizeB = size(b, horizontal);
  // An object 10 wide that moved from 0 to 30, or back, sweeps 40 from 0.
  double fromA = std::min(atA, lastA), fromB = std::min(atB, lastB);
  double longA = sizeA + std::abs(deltaA), longB = sizeB + std::abs(deltaB);
  // The horizontal test uses the old y, so an object that has just sunk into the floor doesn't
  // seem to hit it from the side. The vertical test uses the current x, which separateX() has
  // already corrected.
  double crossA = horizontal ? a->last->y.value : a->x.value;
  double crossB = horizontal ? b->last->y.value : b->x.value;
  double wideA = size(a, !horizontal), wideB = size(b, !horizontal);
  if (!crossing(fromA, crossA, longA, wideA, fromB, crossB, longB, wideB)) return 0;

  const int low = horizontal ? FlxDirectionFlags::LEFT : FlxDirectionFlags::UP;
  const int high = horizontal ? FlxDirectionFlags::RIGHT : FlxDirectionFlags::DOWN;
  // A deeper overlap can't come from this step's movement alone. Movements of 3 and -2 allow 5
  // plus the bias.
  double limit = std::abs(deltaA) + std::abs(deltaB) + FlxObject::SEPARATE_BIAS;
  bool forward = deltaA > deltaB;  // a hits the left or top side of b
  // The sign gives the direction. If a is at 0 with width 10 and moves right into b at 8, this is
  // 2; if a moves left to 8 into b at 0 with width 10, it is -2. Shifting a by -overlap parts them
  // in both cases.
  double overlap = forward ? atA + sizeA - atB : atA - sizeB - atB;
  int sideA = forward ? high : low, sideB = forward ? low : high;
  // Both sides must accept the collision. A platform that allows only UP lets an object rising
  // from below pass, and no flag is set.
  if ((checkLimit && std::abs(overlap) > limit) || !(a->allowCollisions & sideA) || !(b->allowCollisions & sideB))
    return 0;
  a->touching |= sideA;
  b->touching |= sideB;
  return overlap;
}

void bounce(FlxObject* object, bool horizontal, double speed) {
  if (horizontal)
    object->velocity->x = speed;
  else
    object->velocity->y = speed;
}

void shift(FlxObject* object, bool horizontal, double way) {
  if (horizontal)
    object->x += way;
  else
    object->y += way;
}

// Moves the passenger along with the carrier that it touches, as a platform carries the objects that stand on it.
void carry(FlxObject* passenger, FlxObject* carrier, bool horizontal) {
  // horizontal is the axis of the collision, and the passenger is carried along the other one.
  // Standing on a platform is a vertical collision, so collisionXDrag decides.
  const int drag = horizontal ? passenger->collisionYDrag : passenger->collisionXDrag;
  const bool carried = drag == CollisionDragType::ALWAYS || (drag != CollisionDragType::NEVER && carrier->immovable) ||
                       (drag == CollisionDragType::HEAVIER && carrier->mass > passenger->mass);
  if (!carried || passenger->immovable || !carrier->active || !carrier->moves) return;
  // A platform that moved from x 100 to 103 in this step shifts its passenger by 3.
  shift(passenger, !horizontal, along(*carrier, !horizontal) - along(*carrier->last, !horizontal));
}

bool separateAlong(FlxObject* a, FlxObject* b, bool horizontal) {
  if (a->immovable && b->immovable) return false;
  double overlap = computeOverlap(a, b, horizontal, true);
  if (overlap == 0) return false;
  // Both are read before either changes, since each new speed depends on the other object's old
  // one.
  double speedA = along(*a->velocity, horizontal), speedB = along(*b->velocity, horizontal);
  if (!a->immovable && !b->immovable) {
    shift(a, horizontal, -overlap * 0.5);
    shift(b, horizontal, overlap * 0.5);
    // The objects exchange their kinetic energy; elasticity scales the difference between their new speeds.
    double newA = std::sqrt(speedB * speedB * b->mass / a->mass) * (speedB > 0 ? 1 : -1);
    double newB = std::sqrt(speedA * speedA * a->mass / b->mass) * (speedA > 0 ? 1 : -1);
    // With equal masses and speeds 100 and 0, newA is 0, newB is 100 and the average is 50.
    // Elasticity 0 gives both 50, elasticity 1 exchanges the speeds.
    double average = (newA + newB) * 0.5;
    bounce(a, horizontal, average + (newA - average) * a->elasticity);
    bounce(b, horizontal, average + (newB - average) * b->elasticity);
  } else if (!a->immovable) {
    // The immovable object stays, so the other one takes the whole overlap. A speed of 100 with
    // elasticity 0.5 against a resting object becomes -50; with elasticity 0 it becomes the other
    // object's speed.
    shift(a, horizontal, -overlap);
    bounce(a, horizontal, speedB - speedA * a->elasticity);
  } else {
    shift(b, horizontal, overlap);
    bounce(b, horizontal, speedA - speedB * b->elasticity);
  }
  // After a vertical collision only the upper object can be carried; after a horizontal collision, either object can.
  if (horizontal || overlap > 0) carry(a, b, horizontal);
  // In a vertical collision the sign tells which object is on top: a if the overlap is positive, b
  // if it is negative.
  if (horizontal || overlap < 0) carry(b, a, horizontal);
  return true;
}

// Runs the test for two objects. If one of them is a tilemap, runs the test for each tile that the other object
// touches.
template <class Test>
bool withTiles(FlxObject* a, FlxObject* b, Test test) {
  // If both are tilemaps, b serves as the map and a as the object. The flag is also passed on, so
  // that the test gets the pair in the caller's order.
  const bool second = b->flixelType == FlxType::TILEMAP;
  if (!second && a->flixelType != FlxType::TILEMAP) return test(a, b);
  auto* map = dynamic_cast<FlxTilemap*>(second ? b : a);
  return map && map->overlapsWithCallback(
                    second ? a : b, [&](Ref<FlxObject> one, Ref<FlxObject> other) { return test(one, other); }, second);
}

}  // namespace

bool FlxObject::separate(FlxObject* object1, FlxObject* object2) {
  // Both calls are made before the results are combined, as || would skip the second after a
  // success. X comes first because the vertical test relies on the corrected x.
  bool apartX = separateX(object1, object2), apartY = separateY(object1, object2);
  return apartX || apartY;
}

bool FlxObject::separateX(FlxObject* object1, FlxObject* object2) {
  return withTiles(object1, object2, [](FlxObject* a, FlxObject* b) { return separateAlong(a, b, true); });
}

bool FlxObject::separateY(FlxObject* object1, FlxObject* object2) {
  return withTiles(object1, object2, [](FlxObject* a, FlxObject* b) { return separateAlong(a, b, false); });
}

bool FlxObject::updateTouchingFlags(FlxObject* object1, FlxObject* object2) {
  return withTiles(object1, object2, [](FlxObject* a, FlxObject* b) {
    // Moves nothing and ignores the depth limit. Both axes are computed before they are combined,
    // so that the flags of both get set.
    bool besides = computeOverlap(a, b, true, false) != 0, above = computeOverlap(a, b, false, false) != 0;
    return besides || above;
  });
}

String FlxObject::toString() {
  auto number = [](double value) { return Value(value).toString(); };
  return "(x: "_s + number(x) + " | y: "_s + number(y) + " | w: "_s + number(width) + " | h: "_s + number(height) +
         " | visible: "_s + Value(visible).toString() + ")"_s;
}

}  // namespace flixel
