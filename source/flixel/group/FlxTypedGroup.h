// A list of objects that are updated and drawn together, in the order of the list.
//
// The list may hold empty slots, and owners write to it directly; so may the members themselves while
// the group walks it. C++ that knows the members' class reads them through a view:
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
  PROPERTY_ACCESSORS(int, length);  // of the list; writing it does nothing
  // Made when first asked for.
  PROPERTY_READER(Ref<util::FlxTypedSignal>, memberAdded);
  PROPERTY_READER(Ref<util::FlxTypedSignal>, memberRemoved);

  void destroy() override;
  void update(double elapsed) override;
  void draw() override;
  void kill() override;
  void revive() override;

  // In the first empty slot, else at the end. What is a member already stays where it is.
  virtual Ref<FlxBasic> add(const Ref<FlxBasic>& basic);
  // In front of the member at that position; an empty slot there is filled.
  virtual Ref<FlxBasic> insert(int position, const Ref<FlxBasic>& object);
  // "splice" closes the gap, else an empty slot stays. Null when it was no member.
  virtual Ref<FlxBasic> remove(const Ref<FlxBasic>& basic, bool splice = false);
  virtual Ref<FlxBasic> replace(const Ref<FlxBasic>& oldObject, const Ref<FlxBasic>& newObject);
  // The first member that no longer exists, else a new one from the factory or class. At the maximum
  // size members are handed out in turn.
  virtual Ref<FlxBasic> recycle(Class* objectClass = nullptr, const Function& objectFactory = {}, bool force = false,
                                bool revive = true);
  // compare(order, a, b) returns a number below, at or above 0.
  virtual void sort(const Function& function, int order = -1);
  virtual void clear();

  virtual void forEach(const Function& function, bool recurse = false);
  virtual void forEachAlive(const Function& function, bool recurse = false);
  virtual void forEachDead(const Function& function, bool recurse = false);
  virtual void forEachExists(const Function& function, bool recurse = false);
  virtual void forEachOfType(Class* objectClass, const Function& function, bool recurse = false);
  // For loops over the group: the members of this moment, without empty slots.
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
  HIDDEN bool isFull();  // no empty slot either
  // A group that is somewhere inside itself would be drawn without end: throws.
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
  int marker_ = 0;  // the next one to be handed out at the maximum size
  bool updating_ = false, drawing_ = false;
};

using FlxGroup = FlxTypedGroup;

// The group behind an object that is one or has one, else null.
FlxTypedGroup* groupOf(FlxBasic* object);

}  // namespace flixel::group

namespace flixel {
using group::FlxGroup;
using group::FlxTypedGroup;
}  // namespace flixel
