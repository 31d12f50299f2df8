/*
 * Keeps a set of sprites in step with one sprite that has no graphic of its own. The sprites sit
 * in an inner FlxTypedGroup, which updates and draws them. This code applies the group's values
 * when a sprite joins, takes position and cameras back when it is removed, and hands later changes
 * on. Setters reach the members through each(); offset, origin, scale and scrollFactor do so
 * through SharedPoint objects. Nested groups follow because assigning to a member runs that
 * member's own setters. construct() has to run first, and destroy() drops the inner group.
 */
#include "flixel/group/FlxTypedSpriteGroup.h"

#include "flixel/FlxCamera.h"
#include "openfl/display/Shader.h"
#include "runtime/Stack.h"

namespace flixel::group {

// Weak reference from the group's points to the group: scripts may keep the points after the group has been freed.
class FlxTypedSpriteGroup::Link : public Object {
 public:
  // Doesn't own the group. Once it is null, the points still store new values but reach no
  // sprites.
  FlxTypedSpriteGroup* group = nullptr;
};

// A point of the group, such as "scale", that copies its changes to the same point of every member.
class FlxTypedSpriteGroup::SharedPoint : public FlxBasePoint {
 public:
  using Target = Lazy<FlxBasePoint> FlxSprite::*;
  void construct(const Ref<Link>& link, Target target, double value) {
    FlxBasePoint::construct(value, value);
    link_ = link;
    target_ = target;
  }
  double set_x(double value) override {
    set(value, y);
    return value;
  }
  double set_y(double value) override {
    set(x, value);
    return value;
  }
  // Writes x.value and y.value directly, because assigning x or y would run set_x() or set_y(),
  // which call set() again. Both coordinates go to the members: with a group scale of (1, 1),
  // setting x to 4 turns a member's (2, 3) into (4, 1).
  Ref<FlxBasePoint> set(double newX, double newY) override {
    x.value = newX;
    y.value = newY;
    if (link_->group)
      link_->group->each([&](FlxSprite* sprite) {
        if (FlxBasePoint* point = (sprite->*target_).get()) point->set(newX, newY);
      });
    return this;
  }
  void put() override {}  // the point isn't returned to the pool, because it belongs to the group

 private:
  Ref<Link> link_;
  Target target_ = nullptr;
};

void FlxTypedSpriteGroup::construct(double x, double y, int maxSize) {
  group = make<FlxTypedGroup>(maxSize);
  FlxSprite::construct(x, y);
  // Has to exist before the four points, which share it to find the group.
  link_ = make<Link>();
  link_->group = this;
  offset = make<SharedPoint>(link_, &FlxSprite::offset, 0.0);
  origin = make<SharedPoint>(link_, &FlxSprite::origin, 0.0);
  scale = make<SharedPoint>(link_, &FlxSprite::scale, 1.0);
  scrollFactor = make<SharedPoint>(link_, &FlxSprite::scrollFactor, 1.0);
}

// link_ is still null if construct() never ran.
FlxTypedSpriteGroup::~FlxTypedSpriteGroup() {
  if (link_) link_->group = nullptr;
}

void FlxTypedSpriteGroup::finalize() noexcept {
  if (link_) link_->group = nullptr;
  FlxSprite::finalize();
}

// Cuts the link first, so that changes to the points during the teardown no longer reach the
// members. With "group" null, each() returns at once afterwards.
void FlxTypedSpriteGroup::destroy() {
  if (link_) link_->group = nullptr;
  if (group) group->destroy();
  group = nullptr;
  FlxSprite::destroy();
}

template <class Change>
void FlxTypedSpriteGroup::each(Change change) {
  if (!group || !group->members) return;
  checkStack();
  // Holds the list itself, so it stays alive even if "change" destroys the group. The length is
  // read again in each pass because "change" may add or remove members.
  Ref<ArrayObject> list = group->members.object();
  for (int i = 0; i < list->length(); ++i)
    if (Ref<FlxSprite> sprite = list->at(i).to<Ref<FlxSprite>>()) change(sprite.get());
}

// ---- Update, drawing and overlap tests

void FlxTypedSpriteGroup::update(double elapsed) {
  // A member's update may destroy this group, which sets "group" to null; the local reference
  // keeps the inner group alive until its loop ends.
  if (Ref<FlxTypedGroup> inner = group) {
    DefaultCameras own(cameras.value);
    inner->update(elapsed);
  }
  FlxObject::update(elapsed);
}

void FlxTypedSpriteGroup::draw() {
  if (!group) return;
  DefaultCameras own(cameras.value);
  // The temporary reference lasts until draw() returns, for the same reason as in update().
  Ref<FlxTypedGroup>(group)->draw();
}

// The inner group is a FlxBasic with a state of its own, so both it and the sprite part are
// killed.
void FlxTypedSpriteGroup::kill() {
  if (group) group->kill();
  FlxSprite::kill();
}

void FlxTypedSpriteGroup::revive() {
  if (group) group->revive();
  FlxSprite::revive();
}

// Members keep their places relative to the group: they are shifted by the distance that the group
// moves, not put at (newX, newY).
void FlxTypedSpriteGroup::reset(double newX, double newY) {
  revive();
  setPosition(newX, newY);
}

Ref<FlxSprite> FlxTypedSpriteGroup::clone() {
  Ref<FlxTypedSpriteGroup> copy = make<FlxTypedSpriteGroup>(x, y, group->maxSize);
  each([&](FlxSprite* sprite) {
    Ref<FlxSprite> twin = sprite->clone();
    // add() shifts the twin by the copy's position, so it needs a position relative to the group.
    // With the group at x = 100 and a member at 130, the twin is set to 30 and add() brings it
    // back to 130.
    twin->setPosition(sprite->x - x, sprite->y - y);
    copy->add(twin);
  });
  return copy;
}

template <class Test>
bool FlxTypedSpriteGroup::any(Test test) {
  bool found = false;
  // After the first hit the loop goes on, but "test" isn't called again.
  each([&](FlxSprite* sprite) { found = found || (sprite->exists && test(sprite)); });
  return found;
}

bool FlxTypedSpriteGroup::isOnScreen(FlxCamera* camera) {
  return any([&](FlxSprite* sprite) { return sprite->visible && sprite->isOnScreen(camera); });
}

bool FlxTypedSpriteGroup::overlapsAt(double atX, double atY, FlxBasic* objectOrGroup, bool inScreenSpace,
                                     FlxCamera* camera) {
  return any([&](FlxSprite* sprite) {
    // Moves each member as if the group were at (atX, atY). With the group at x = 100 and atX =
    // 150, a member at 130 is tested at 180.
    return sprite->overlapsAt(sprite->x + atX - x, sprite->y + atY - y, objectOrGroup, inScreenSpace, camera);
  });
}

// Passes a copy of the point to the members. If the members got a weak point, the first member would return it to the
// pool, and other code could change it before the next member reads it.
bool FlxTypedSpriteGroup::overlapsPoint(const Ref<FlxBasePoint>& point, bool inScreenSpace, FlxCamera* camera) {
  Ref<FlxBasePoint> place = make<FlxBasePoint>(point->x, point->y);
  point->putWeak();
  return any([&](FlxSprite* sprite) { return sprite->visible && sprite->overlapsPoint(place, inScreenSpace, camera); });
}

bool FlxTypedSpriteGroup::pixelsOverlapPoint(const Ref<FlxBasePoint>& point, int mask, FlxCamera* camera) {
  Ref<FlxBasePoint> place = make<FlxBasePoint>(point->x, point->y);
  point->putWeak();
  return any([&](FlxSprite* sprite) { return sprite->visible && sprite->pixelsOverlapPoint(place, mask, camera); });
}

// ---- Adding and removing members

void FlxTypedSpriteGroup::applyGroupValues(FlxSprite* sprite) {
  sprite->x += x.value;
  sprite->y += y.value;
  sprite->alphaInGroup = sprite->alpha;
  sprite->alpha *= alpha.value;
  sprite->scrollFactor->set(scrollFactor->x, scrollFactor->y);
  if (cameras.value) sprite->cameras = cameras.value;
  // Comes after the shift, because clip() expects the sprite's position in the world.
  if (clipRect) clip(sprite);
}

void FlxTypedSpriteGroup::undoGroupValues(FlxSprite* sprite) {
  sprite->x -= x.value;
  sprite->y -= y.value;
  // A member that was given other cameras since it joined keeps them.
  if (cameras.value && sprite->cameras.value == cameras.value) sprite->cameras = nullptr;
}

// Has to be asked before applyGroupValues(): a sprite that is a member already would be shifted
// twice, and one that finds no room would be shifted without joining.
bool FlxTypedSpriteGroup::mayJoin(const Ref<FlxSprite>& sprite) {
  group->refuseLoop(sprite.get());
  return sprite && !group->isFull() && !group->members.contains(sprite);
}

Ref<FlxSprite> FlxTypedSpriteGroup::add(const Ref<FlxSprite>& sprite) {
  if (!mayJoin(sprite)) return sprite;
  // Applied first, so that code that runs during group->add() finds the sprite at its place in the
  // world.
  applyGroupValues(sprite);
  group->add(sprite);
  return sprite;
}

Ref<FlxSprite> FlxTypedSpriteGroup::insert(int position, const Ref<FlxSprite>& sprite) {
  if (!mayJoin(sprite)) return sprite;
  applyGroupValues(sprite);
  group->insert(position, sprite);
  return sprite;
}

Ref<FlxSprite> FlxTypedSpriteGroup::remove(const Ref<FlxSprite>& sprite, bool splice) {
  Ref<FlxSprite> removed = group->remove(sprite, splice).as<FlxSprite>();
  // Only a sprite that was really in the list is shifted back; for others the inner group returns
  // null.
  if (removed) undoGroupValues(removed);
  return removed;
}

Ref<FlxSprite> FlxTypedSpriteGroup::replace(const Ref<FlxSprite>& oldObject, const Ref<FlxSprite>& newObject) {
  // oldObject may refer to the very slot that replace() overwrites, so the old sprite is held
  // here.
  Ref<FlxSprite> leaving(oldObject);
  if (!newObject || !group->replace(oldObject, newObject)) return nullptr;
  undoGroupValues(leaving);
  applyGroupValues(newObject);
  return newObject;
}

Ref<FlxSprite> FlxTypedSpriteGroup::recycle(Class* objectClass, const Function& objectFactory, bool force,
                                            bool revive) {
  // Becomes true only if the inner group calls the factory. A reused member has the group's values
  // already, and applying them again would shift it twice.
  bool fresh = false;
  // Prefers objectFactory to objectClass and gives null without either. It captures local
  // variables by reference, so it must not be called after recycle() has returned.
  Function factory = [&]() -> Value {
    fresh = true;
    return objectFactory ? objectFactory() : objectClass ? objectClass->create(nullptr, 0) : Value();
  };
  Ref<FlxSprite> sprite = group->recycle(objectClass, factory, force, revive).as<FlxSprite>();
  if (sprite && fresh) applyGroupValues(sprite);
  return sprite;
}

// ---- Properties that are passed on to the members

double FlxTypedSpriteGroup::set_x(double value) {
  const double way = value - x;
  x.value = value;
  if (way != 0) each([&](FlxSprite* sprite) { sprite->x += way; });
  return value;
}

double FlxTypedSpriteGroup::set_y(double value) {
  const double way = value - y;
  y.value = value;
  if (way != 0) each([&](FlxSprite* sprite) { sprite->y += way; });
  return value;
}

// Adds the difference, so members keep their own rotation: turning the group from 30 to 45 turns a
// member from 10 to 25. Their positions don't change.
double FlxTypedSpriteGroup::set_angle(double value) {
  const double turn = value - angle;
  FlxSprite::set_angle(value);
  if (turn != 0) each([&](FlxSprite* sprite) { sprite->angle += turn; });
  return value;
}

// Multiplies the alpha of the members. Their own factors are stored, because a product of 0 can't be divided. If a
// member's alpha isn't that product, it was changed meanwhile or limited to 1, which changes its factor.
double FlxTypedSpriteGroup::set_alpha(double value) {
  const double old = alpha;
  FlxSprite::set_alpha(value);
  // Read back, because the base setter may have limited the value.
  value = alpha;
  if (value != old)
    each([&](FlxSprite* sprite) {
      double& factor = sprite->alphaInGroup;
      // Example: with a group alpha of 0.5 and a factor of 0.5, a member has 0.25. If it was set
      // to 0.4 meanwhile, its factor becomes 0.8. At a group alpha of 0 the member's alpha itself
      // is taken as the factor.
      if (sprite->alpha != factor * old) factor = sprite->alpha / (old == 0 ? 1 : old);
      sprite->alpha = directAlpha ? value : factor * value;
    });
  return value;
}

int FlxTypedSpriteGroup::set_color(int value) {
  each([&](FlxSprite* sprite) { sprite->color = value; });
  return FlxSprite::set_color(value);
}

int FlxTypedSpriteGroup::set_facing(int value) {
  each([&](FlxSprite* sprite) { sprite->facing = value; });
  return FlxSprite::set_facing(value);
}

// Passes the value on even if the group has it already, so it replaces values that members were
// given individually.
#define REACHES_MEMBERS(T, name)                            \
  T FlxTypedSpriteGroup::set_##name(T value) {              \
    each([&](FlxSprite* sprite) { sprite->name = value; }); \
    return FlxSprite::set_##name(value);                    \
  }
REACHES_MEMBERS(bool, flipX)
REACHES_MEMBERS(bool, flipY)
REACHES_MEMBERS(bool, moves)
REACHES_MEMBERS(bool, immovable)
REACHES_MEMBERS(bool, antialiasing)
REACHES_MEMBERS(Null<int>, blend)
#undef REACHES_MEMBERS

// Setting the group's current value again must not change the members, because some may have been hidden or killed
// individually.
#define CHANGES_MEMBERS(name)                                                  \
  bool FlxTypedSpriteGroup::set_##name(bool value) {                           \
    if (value != name) each([&](FlxSprite* sprite) { sprite->name = value; }); \
    return FlxSprite::set_##name(value);                                       \
  }
CHANGES_MEMBERS(exists)
CHANGES_MEMBERS(visible)
CHANGES_MEMBERS(active)
CHANGES_MEMBERS(alive)
#undef CHANGES_MEMBERS

Ref<openfl::display::Shader> FlxTypedSpriteGroup::set_shader(const Ref<openfl::display::Shader>& value) {
  each([&](FlxSprite* sprite) { sprite->shader = value; });
  return FlxSprite::set_shader(value);
}

// undoGroupValues() later compares a member's cameras with the group's to see whether they still
// come from here.
Array<Ref<FlxCamera>> FlxTypedSpriteGroup::set_cameras(const Array<Ref<FlxCamera>>& value) {
  each([&](FlxSprite* sprite) { sprite->cameras = value; });
  return FlxSprite::set_cameras(value);
}

Ref<FlxRect> FlxTypedSpriteGroup::set_clipRect(const Ref<FlxRect>& value) {
  // Stored before the loop, because clip() reads it. Null removes the members' rectangles, too.
  clipRect.value = value;
  each([&](FlxSprite* sprite) { clip(sprite); });
  return value;
}

// Converts the rectangle from the group's coordinates to the sprite's. With the group at x = 100,
// a member at 130 and a rectangle at 40, the member's rectangle starts at 10. It stays right when
// the whole group moves, but isn't recomputed when a member moves alone.
void FlxTypedSpriteGroup::clip(FlxSprite* sprite) {
  const FlxRect* rect = clipRect.value.get();
  sprite->clipRect =
      rect ? make<FlxRect>(rect->x - sprite->x + x, rect->y - sprite->y + y, rect->width, rect->height) : nullptr;
}

double FlxTypedSpriteGroup::findMinX() { return extent(true).first; }
double FlxTypedSpriteGroup::findMaxX() { return extent(true).second; }
double FlxTypedSpriteGroup::findMinY() { return extent(false).first; }
double FlxTypedSpriteGroup::findMaxY() { return extent(false).second; }

std::pair<double, double> FlxTypedSpriteGroup::extent(bool horizontal) {
  double low = 0, high = 0;
  bool any = false;
  each([&](FlxSprite* sprite) {
    // The position of a nested group says nothing about where its members are, so its own extent
    // is used.
    auto* inner = dynamic_cast<FlxTypedSpriteGroup*>(sprite);
    auto [from, to] = inner        ? inner->extent(horizontal)
                      : horizontal ? std::pair(sprite->x.value, sprite->x + sprite->get_width())
                                   : std::pair(sprite->y.value, sprite->y + sprite->get_height());
    // The first member sets both limits; starting from 0 would stretch the box to the origin of
    // the world. Members from 130 to 160 and from 90 to 120 give (90, 160), a width of 70.
    low = any ? std::min(low, from) : from;
    high = any ? std::max(high, to) : to;
    any = true;
  });
  // Without members both limits are the group's position, which makes the size 0.
  if (!any) low = high = horizontal ? x.value : y.value;
  return {low, high};
}

double FlxTypedSpriteGroup::get_width() {
  auto [from, to] = extent(true);
  return to - from;
}

double FlxTypedSpriteGroup::get_height() {
  auto [from, to] = extent(false);
  return to - from;
}

}  // namespace flixel::group
