// A list of objects that are updated and drawn together, in the order of the list.
//
// "members" may have empty slots (null). Any code may change the list directly, even while the group iterates over it.
// C++ code that knows the members' class reads them through a typed view:
//
//   for (Ref<Note> note : members.as<Ref<Note>>())
#pragma once

#include "flixel/FlxBasic.h"
#include "flixel/util/FlxTypedSignal.h"

namespace flixel::group {

class FlxTypedGroup : public FlxBasic {
 public:
  using Self = FlxTypedGroup;
  FlxTypedGroup() { flixelType = FlxType::GROUP; }
  void construct(int maxSize = 0);

  Array<Ref<FlxBasic>> members = Array<Ref<FlxBasic>>::make();
  PROPERTY(int, maxSize) = 0;       // 0: no limit
  PROPERTY_ACCESSORS(int, length);  // length of "members", including empty slots; setting it has no effect
  // Both signals are created lazily.
  PROPERTY_READER(Ref<util::FlxTypedSignal>, memberAdded);
  PROPERTY_READER(Ref<util::FlxTypedSignal>, memberRemoved);

  void destroy() override;
  void update(double elapsed) override;
  void draw() override;
  void kill() override;
  void revive() override;

  // Puts the object into the first empty slot, or appends it to the list. Does nothing if the object is a member
  // already.
  virtual Ref<FlxBasic> add(const Ref<FlxBasic>& basic);
  // Inserts the object before the member at this position. If the slot at this position is empty, puts the object there
  // instead.
  virtual Ref<FlxBasic> insert(int position, const Ref<FlxBasic>& object);
  // Removes the object and leaves an empty slot; with "splice", removes the slot, too. Returns null if the object
  // wasn't a member.
  virtual Ref<FlxBasic> remove(const Ref<FlxBasic>& basic, bool splice = false);
  virtual Ref<FlxBasic> replace(const Ref<FlxBasic>& oldObject, const Ref<FlxBasic>& newObject);
  // Returns the first member whose "exists" is false, or adds a new object from the factory or class. A group with a
  // maxSize adds new objects until it is full, then reuses its members in turn (round-robin).
  virtual Ref<FlxBasic> recycle(Class* objectClass = nullptr, const Function& objectFactory = {}, bool force = false,
                                bool revive = true);
  // "function" is a comparator: it gets (order, a, b) and returns a number below, equal to or above 0.
  virtual void sort(const Function& function, int order = -1);
  virtual void clear();

  virtual void forEach(const Function& function, bool recurse = false);
  virtual void forEachAlive(const Function& function, bool recurse = false);
  virtual void forEachDead(const Function& function, bool recurse = false);
  virtual void forEachExists(const Function& function, bool recurse = false);
  virtual void forEachOfType(Class* objectClass, const Function& function, bool recurse = false);
  // Used by "for" loops in scripts: a snapshot of the members, without empty slots.
  Ref<Iterator> iterator(const Function& filter = {});
  Ref<FlxBasic> getFirst(const Function& function);
  Ref<FlxBasic> getFirstAvailable(Class* objectClass = nullptr, bool force = false);
  int getFirstNull();
  Ref<FlxBasic> getFirstExisting();
  Ref<FlxBasic> getFirstAlive();
  Ref<FlxBasic> getFirstDead();
  Ref<FlxBasic> getRandom(int startIndex = 0, int length = 0);
  int countLiving();
  int countDead();
  HIDDEN bool isFull();  // maxSize is reached and no slot is empty
  // Throws if "newcomer" is or contains this group, because updating and drawing the group would never end.
  HIDDEN void refuseLoop(FlxBasic* newcomer) const;

  virtual int set_maxSize(int value);
  virtual int get_length() { return members ? members.length() : 0; }
  int set_length(int) { return get_length(); }
  virtual Ref<util::FlxTypedSignal> get_memberAdded();
  virtual Ref<util::FlxTypedSignal> get_memberRemoved();
  String toString() override;

 protected:
  Ref<util::FlxTypedSignal> memberAdded_, memberRemoved_;

 private:
  template <class Visit>
  void visit(Visit visit);
  void each(const Function& function, bool recurse, bool (*wanted)(FlxBasic*));
  int nextRecycled_ = 0;  // index of the member that recycle() returns next if the group is full
  bool updating_ = false, drawing_ = false;
};

using FlxGroup = FlxTypedGroup;

// Returns the object itself if it is a group, the inner group if it is a sprite group, otherwise null.
FlxTypedGroup* groupOf(FlxBasic* object);

}  // namespace flixel::group

namespace flixel {
using group::FlxGroup;
using group::FlxTypedGroup;
}  // namespace flixel
