// Group of sprites that are moved, tinted and scaled together.
//
// Members have positions in the world: add() shifts a sprite by the group's position, and moving the group moves its
// members. Most other properties are passed on to the members when they are set.
#pragma once

#include "flixel/FlxSprite.h"
#include "flixel/group/FlxTypedGroup.h"

namespace flixel::group {

// Being a sprite itself, a group can be a member of another one. The methods that forward to
// "group" without a null check may be called only between construct() and destroy().
class FlxTypedSpriteGroup : public FlxSprite {
 public:
  using Self = FlxTypedSpriteGroup;
  FlxTypedSpriteGroup() { flixelType = FlxType::SPRITEGROUP; }
  void construct(double x = 0, double y = 0, int maxSize = 0);

  // Null before construct() and after destroy(). Sprites added here directly, not through add(),
  // don't get the group's position and alpha, yet remove() would still subtract the position.
  Ref<FlxTypedGroup> group;
  PROPERTY_READER(Array<Ref<FlxSprite>>, members);
  PROPERTY_READER(int, length);
  PROPERTY_ACCESSORS(int, maxSize);  // 0: no limit
  // Read when the group's alpha changes; switching the flag alone leaves the members as they are.
  bool directAlpha = false;          // true: members get the group's alpha; false: their alpha is multiplied by it

  void destroy() override;
  void update(double elapsed) override;
  void draw() override;
  void kill() override;
  void revive() override;
  void reset(double x, double y) override;
  Ref<FlxSprite> clone() override;
  bool isOnScreen(FlxCamera* camera = nullptr) override;
  bool overlapsAt(double x, double y, FlxBasic* objectOrGroup = nullptr, bool inScreenSpace = false,
                  FlxCamera* camera = nullptr) override;
  bool overlapsPoint(const Ref<FlxBasePoint>& point, bool inScreenSpace = false, FlxCamera* camera = nullptr) override;
  bool pixelsOverlapPoint(const Ref<FlxBasePoint>& point, int mask = 0xff, FlxCamera* camera = nullptr) override;
  // Only members have graphics, so these methods do nothing.
  Ref<FlxSprite> loadGraphic(const Value&, bool = false, int = 0, int = 0, bool = false,
                             const String& = nullptr) override {
    // Returns the group, so that chained calls still work.
    return this;
  }
  Ref<FlxSprite> makeGraphic(int, int, int = -1, bool = false, const String& = nullptr) override { return this; }
  void updateHitbox() override {}

  // Returns the sprite even if it didn't join because the group is full or has it already. Throws
  // if the sprite is or contains this group.
  virtual Ref<FlxSprite> add(const Ref<FlxSprite>& sprite);
  virtual Ref<FlxSprite> insert(int position, const Ref<FlxSprite>& sprite);
  // Shifts the sprite back by the group's current position: with the group at x = 100, a member at
  // 130 leaves with 30. Returns null if it wasn't a member.
  virtual Ref<FlxSprite> remove(const Ref<FlxSprite>& sprite, bool splice = false);
  virtual Ref<FlxSprite> replace(const Ref<FlxSprite>& oldObject, const Ref<FlxSprite>& newObject);
  // New sprites get the group's values after the inner group has added them; reused ones keep the
  // values they have.
  virtual Ref<FlxSprite> recycle(Class* objectClass = nullptr, const Function& objectFactory = {}, bool force = false,
                                 bool revive = true);
  // Changes the order of updating and drawing, not the positions.
  virtual void sort(const Function& function, int order = -1) { group->sort(function, order); }
  // Unlike remove(), doesn't undo the group's values, so the sprites keep their positions in the
  // world.
  virtual void clear() { group->clear(); }
  virtual void forEach(const Function& function, bool recurse = false) { group->forEach(function, recurse); }
  virtual void forEachAlive(const Function& function, bool recurse = false) { group->forEachAlive(function, recurse); }
  virtual void forEachDead(const Function& function, bool recurse = false) { group->forEachDead(function, recurse); }
  virtual void forEachExists(const Function& function, bool recurse = false) {
    group->forEachExists(function, recurse);
  }
  virtual void forEachOfType(Class* objectClass, const Function& function, bool recurse = false) {
    group->forEachOfType(objectClass, function, recurse);
  }
  Ref<Iterator> iterator(const Function& filter = {}) { return group->iterator(filter); }
  // The inner list is typed as FlxBasic, so this and the following getters cast the result.
  Ref<FlxSprite> getFirstAvailable(Class* objectClass = nullptr, bool force = false) {
    return group->getFirstAvailable(objectClass, force).as<FlxSprite>();
  }
  int getFirstNull() { return group->getFirstNull(); }
  Ref<FlxSprite> getFirstExisting() { return group->getFirstExisting().as<FlxSprite>(); }
  Ref<FlxSprite> getFirstAlive() { return group->getFirstAlive().as<FlxSprite>(); }
  Ref<FlxSprite> getFirstDead() { return group->getFirstDead().as<FlxSprite>(); }
  Ref<FlxSprite> getRandom(int startIndex = 0, int length = 0) {
    return group->getRandom(startIndex, length).as<FlxSprite>();
  }
  double findMinX();
  double findMaxX();
  double findMinY();
  double findMaxY();
  int countLiving() { return group->countLiving(); }
  int countDead() { return group->countDead(); }

  // A typed view of the inner list, which may contain empty slots; a null array after destroy().
  Array<Ref<FlxSprite>> get_members() { return group ? group->members.as<Ref<FlxSprite>>() : Array<Ref<FlxSprite>>(); }
  int get_length() { return group ? group->get_length() : 0; }
  int get_maxSize() { return group->maxSize; }
  // The comma operator makes this return the requested value, whatever the inner setter stored.
  int set_maxSize(int value) { return group->maxSize = value, value; }
  // This and the next three setters reach the members only if the value differs from the group's
  // current one.
  bool set_exists(bool value) override;
  bool set_visible(bool value) override;
  bool set_active(bool value) override;
  bool set_alive(bool value) override;
  Array<Ref<FlxCamera>> set_cameras(const Array<Ref<FlxCamera>>& value) override;
  double set_x(double value) override;
  double set_y(double value) override;
  double set_angle(double value) override;
  double set_alpha(double value) override;
  int set_color(int value) override;
  int set_facing(int value) override;
  bool set_flipX(bool value) override;
  bool set_flipY(bool value) override;
  bool set_moves(bool value) override;
  bool set_immovable(bool value) override;
  bool set_antialiasing(bool value) override;
  Null<int> set_blend(Null<int> value) override;
  Ref<openfl::display::Shader> set_shader(const Ref<openfl::display::Shader>& value) override;
  // The rectangle is relative to the group's position; each member gets a converted copy.
  Ref<FlxRect> set_clipRect(const Ref<FlxRect>& value) override;
  // Size of the members' bounding box; 0 without members.
  double get_width() override;
  // Computed from the members at every call, nested groups included. Members count even if they
  // are hidden or don't exist.
  double get_height() override;
  // The size follows from the members, so a new width or height is returned but not stored.
  double set_width(double value) override { return value; }
  double set_height(double value) override { return value; }

 protected:
  ~FlxTypedSpriteGroup() override;
  // Cuts the link like the destructor, so that points that outlive the group don't use a dangling
  // pointer.
  void finalize() noexcept override;

 private:
  class Link;
  class SharedPoint;
  // Calls "change" for the sprites in the list, including those whose "exists" is false, and skips
  // empty slots. Defined in the .cpp file, so it can be used only there, like any().
  template <class Change>
  void each(Change change);
  template <class Test>
  bool any(Test test);  // whether "test" is true for any member; skips members whose "exists" is false
  bool mayJoin(const Ref<FlxSprite>& sprite);
  // Called once when a sprite joins; undoGroupValues() is its counterpart. A second call would
  // shift the sprite and multiply its alpha again.
  void applyGroupValues(FlxSprite* sprite);
  void undoGroupValues(FlxSprite* sprite);
  void clip(FlxSprite* sprite);
  // Returns the lowest and highest coordinate that the members cover on one axis.
  std::pair<double, double> extent(bool horizontal);
  // Shared with the points. It holds a plain pointer to the group, because a counted reference
  // would close a cycle from the group through its points back to the group.
  Ref<Link> link_;
};

using FlxSpriteGroup = FlxTypedSpriteGroup;

}  // namespace flixel::group

namespace flixel {
using group::FlxSpriteGroup;
using group::FlxTypedSpriteGroup;
}  // namespace flixel
