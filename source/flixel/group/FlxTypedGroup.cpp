/*
 * Keeps an ordered list of game objects and passes update, draw, kill, revive and destroy on to
 * them. Callbacks can change the list during a loop, so update, draw and the forEach methods go
 * through visit(), which corrects its index after each call. Removal without splice leaves a null
 * slot that add() fills later, so the length of the list is not the number of members. A group
 * must not contain itself: add() and insert() test this beforehand, and ReentrancyGuard catches it
 * while a group updates or draws.
 */
#include "flixel/group/FlxTypedGroup.h"

#include <random>

#include "flixel/FlxCamera.h"
#include "flixel/group/FlxTypedSpriteGroup.h"
#include "flixel/system/Contain.h"
#include "runtime/Advice.h"
#include "runtime/Stack.h"

namespace flixel::group {

using system::contain;

namespace {

constexpr int kDeepest = 1000;  // maximum nesting of groups

// Returns the member at this index, or null. Scripts can store any value in the list: a value that isn't a game object
// counts as an empty slot.
FlxBasic* at(ArrayObject* members, int index) {
  Object* object = members->at(index).object();
  return object && object->getClass()->extends(classOf<FlxBasic>()) ? static_cast<FlxBasic*>(object) : nullptr;
}

// Compares only pointers: Array::indexOf reads every object that it compares, which is slow in large groups.
int indexOf(const Array<Ref<FlxBasic>>& members, const FlxBasic* object) {
  // A null object gives -1 at once, so it never matches an empty slot.
  ArrayObject* list = object ? members.object().get() : nullptr;
  for (int i = 0, length = list ? list->length() : 0; i < length; ++i)
    if (list->data()[i].object() == object) return i;
  return -1;
}

// Prefetches a member that the loop reaches a few steps later, because thousands of sprites don't fit into the CPU
// cache.
void fetch(const Object* object) {
  // Steps by 64 bytes, a common size of a cache line. A prefetch is only a hint, so an address
  // past the end of a smaller object does no harm.
  for (size_t line = 0; line < sizeof(FlxSprite); line += 64)
    __builtin_prefetch(reinterpret_cast<const char*>(object) + line);
}

}  // namespace

// Returns the group that holds the object's members: the object itself, the inner group of a
// sprite group, or null for anything else.
FlxTypedGroup* groupOf(FlxBasic* object) {
  if (!object) return nullptr;
  // Scripts can set any flixelType, so the object's class is checked, too.
  if (object->flixelType == FlxType::GROUP) return dynamic_cast<FlxTypedGroup*>(object);
  auto* sprites = object->flixelType == FlxType::SPRITEGROUP ? dynamic_cast<FlxTypedSpriteGroup*>(object) : nullptr;
  return sprites ? sprites->group.get() : nullptr;
}

// Searches "outer" and the groups nested in it, depth first. The depth limit ends the search when
// scripts have already built a loop that doesn't contain "wanted", which would otherwise recurse
// until the stack is full.
static bool holds(FlxBasic* outer, const FlxTypedGroup* wanted, int depth = 0) {
  FlxTypedGroup* group = groupOf(outer);
  if (!group || group == wanted) return group;
  if (depth > kDeepest) throwError("Too many groups inside each other");
  ArrayObject* list = group->members.object().get();
  for (int i = 0; list && i < list->length(); ++i)
    if (holds(at(list, i), wanted, depth + 1)) return true;
  return false;
}

// Searches the newcomer, not this group: adding B to A closes a loop if B is A or contains A at
// some depth.
void FlxTypedGroup::refuseLoop(FlxBasic* newcomer) const {
  if (holds(newcomer, this)) throwError("A group can't be its own member");
}

void FlxTypedGroup::construct(int maxSize) {
  FlxBasic::construct();
  // 0 stands for no limit, and negative sizes are treated as 0.
  this->maxSize.value = std::max(maxSize, 0);
}

void FlxTypedGroup::destroy() {
  FlxBasic::destroy();
  if (memberAdded_) memberAdded_->destroy();
  if (memberRemoved_) memberRemoved_->destroy();
  memberAdded_ = memberRemoved_ = nullptr;
  // The list is detached before the members are destroyed. A member that calls remove() or add()
  // on this group meanwhile finds no list and changes nothing, while the local reference keeps the
  // list alive for the loop.
  Ref<ArrayObject> list = members.object();
  members = nullptr;
  checkStack();
  for (int i = 0; list && i < list->length(); ++i)
    if (Ref<FlxBasic> member = at(list.get(), i)) contain(member, "destroy", [&] { member->destroy(); });
}

// Calls "visit" for each member. Members may be added or removed meanwhile, even the current one: no other member is
// skipped.
template <class Visit>
void FlxTypedGroup::visit(Visit visit) {
  checkStack();
  // Holds the list itself, because a callback may destroy the group and so clear "members".
  Ref<ArrayObject> list = members.object();
  for (int i = 0; list && i < list->length(); ++i) {
    if (const Object* soon = list->at(i + 6).object()) fetch(soon);
    Ref<FlxBasic> member = at(list.get(), i);
    if (!member) continue;
    int length = list->length();
    visit(member.get());
    // If the member has left its slot, the index follows the change in length. When the member at
    // 3 is spliced out of 10, i becomes 3 + 9 - 10 = 2, and ++i reaches 3, where the next member
    // now is. When one is inserted before it, i becomes 4, so the member isn't visited twice. The
    // lower bound of -1 makes the loop go on at 0 after larger removals.
    if (list->at(i).object() != member.get()) i = std::max(i + list->length() - length, -1);
  }
}

namespace {

// Throws if a group's update (or drawing) starts again while it is still running. Scripts can change "members" without
// add(), so a group may contain itself and would recurse for ever.
class ReentrancyGuard {
 public:
  explicit ReentrancyGuard(bool& taken) : taken_(taken) {
    // Throws before the flag is set. A constructor that throws gets no destructor call, so the
    // flag of the outer run stays set until that run ends.
    if (taken) throwError("A group can't be its own member");
    taken = true;
  }
  // Also runs when a member throws, so the group can update or draw again afterwards.
  ~ReentrancyGuard() { taken_ = false; }
  ReentrancyGuard(const ReentrancyGuard&) = delete;

 private:
  bool& taken_;
};

}  // namespace

void FlxTypedGroup::update(double elapsed) {
  ReentrancyGuard guard(updating_);
  DefaultCameras own(cameras.value);
  visit([&](FlxBasic* member) {
    // The flags are read just before the call, so a member that an earlier one killed in the same
    // pass is skipped.
    if (member->exists && member->active) contain(member, "update", [&] { member->update(elapsed); });
  });
}

void FlxTypedGroup::draw() {
  ReentrancyGuard guard(drawing_);
  DefaultCameras own(cameras.value);
  visit([](FlxBasic* member) {
    if (member->exists && member->visible) contain(member, "draw", [&] { member->draw(); });
  });
}

void FlxTypedGroup::kill() {
  forEachExists([](Ref<FlxBasic> member) { member->kill(); });
  FlxBasic::kill();
}

// Walks over all members, unlike kill(), because those to be revived are the ones that don't
// exist.
void FlxTypedGroup::revive() {
  forEach([](Ref<FlxBasic> member) {
    if (!member->exists) member->revive();
  });
  FlxBasic::revive();
}

static void checkNewcomer(FlxBasic* newcomer) {
  if (newcomer->destroyed)
    advise("This "_s + newcomer->getClass()->name() +
           " was destroyed, perhaps with its screen, and won't be seen again: make a new one"_s);
}

// A list at its limit isn't full while it has a null slot: with maxSize 3, [a, null, c] still
// takes one more.
bool FlxTypedGroup::isFull() { return maxSize > 0 && get_length() >= maxSize && getFirstNull() < 0; }

Ref<FlxBasic> FlxTypedGroup::add(const Ref<FlxBasic>& basic) {
  if (!basic || !members) return basic;
  checkNewcomer(basic.get());
  refuseLoop(basic.get());
  // One pass finds both a duplicate and the first empty slot. It can't stop at the slot, because
  // the object may come later: adding "a" to [null, a] must change nothing.
  int slot = -1;
  ArrayObject* list = members.object().get();
  for (int i = 0, length = list->length(); i < length; ++i) {
    const Value& value = list->data()[i];
    if (value.object() == basic.get()) return basic;
    if (slot < 0 && value.isNull()) slot = i;
  }
  if (slot >= 0) {
    members.set(slot, basic);
  } else {
    // At the limit the object is returned without being added and without a signal, so the result
    // doesn't tell whether it became a member.
    if (maxSize > 0 && members.length() >= maxSize) return basic;
    members.push(basic);
  }
  if (memberAdded_) memberAdded_->dispatch(basic);
  return basic;
}

Ref<FlxBasic> FlxTypedGroup::insert(int position, const Ref<FlxBasic>& object) {
  if (!object || !members || indexOf(members, object.get()) >= 0) return object;
  checkNewcomer(object.get());
  refuseLoop(object.get());
  // An empty slot is used only at the requested position: inserting at 1 into [a, null, b] fills
  // the gap and moves nothing. Gaps elsewhere don't count, so a list at its limit then refuses the
  // object.
  if (position >= 0 && position < members.length() && !members[position]) {
    members.set(position, object);
  } else {
    if (maxSize > 0 && members.length() >= maxSize) return object;
    members.insert(position, object);
  }
  if (memberAdded_) memberAdded_->dispatch(object);
  return object;
}

Ref<FlxBasic> FlxTypedGroup::remove(const Ref<FlxBasic>& basic, bool splice) {
  const int index = indexOf(members, basic.get());
  if (index < 0) return nullptr;
  Ref<FlxBasic> removed(basic);  // a copy: the argument may refer to a field that a memberRemoved listener clears
  // Splicing moves later members down by one. Without it they keep their indices, and the gap is
  // open to add().
  if (splice)
    members.removeAt(index);
  else
    members.set(index, nullptr);
  if (memberRemoved_) memberRemoved_->dispatch(removed);
  return removed;
}

// The new object takes over the index, and with it the place in the update and drawing order.
// Listeners hear of the removal first, when the list already holds the new object.
Ref<FlxBasic> FlxTypedGroup::replace(const Ref<FlxBasic>& oldObject, const Ref<FlxBasic>& newObject) {
  const int index = indexOf(members, oldObject.get());
  if (index < 0) return nullptr;
  members.set(index, newObject);
  if (memberRemoved_) memberRemoved_->dispatch(oldObject);
  if (memberAdded_) memberAdded_->dispatch(newObject);
  return newObject;
}

// With a limit, the group grows until it is full and then hands out its members in turn, even
// those still in use. Without a limit, it reuses the first idle member and makes a new one only if
// there is none.
Ref<FlxBasic> FlxTypedGroup::recycle(Class* objectClass, const Function& objectFactory, bool force, bool revive) {
  // The factory takes precedence over the class. With neither, the result is null, which add()
  // ignores.
  auto fresh = [&]() -> Ref<FlxBasic> {
    return objectFactory ? objectFactory().to<Ref<FlxBasic>>()
           : objectClass ? objectClass->create(nullptr, 0).to<Ref<FlxBasic>>()
                         : nullptr;
  };
  if (!members) return nullptr;
  if (isFull()) {
    Ref<FlxBasic> next = members[nextRecycled_];
    // Runs through 0, 1, 2, 0 for a maxSize of 3. It advances before revive(), so a recycle()
    // called from there gets the next member.
    nextRecycled_ = nextRecycled_ + 1 >= maxSize ? 0 : nextRecycled_ + 1;
    if (next && next->destroyed)
      if (const Ref<FlxBasic> made = fresh()) return replace(next, made);
    if (next && revive) next->revive();
    return next;
  }
  Ref<FlxBasic> idle = maxSize > 0 ? nullptr : getFirstAvailable(objectClass, force);
  if (!idle) return add(fresh());
  if (revive) idle->revive();
  return idle;
}

void FlxTypedGroup::sort(const Function& function, int order) {
  if (!members) return;
  members.object()->sort([&](Ref<FlxBasic> a, Ref<FlxBasic> b) {
    // Gives 1 if only "a" is empty, -1 if only "b" is, and 0 if both are. The script's function
    // therefore never receives null.
    if (!a || !b) return static_cast<double>(!a - !b);  // sorts empty slots to the end
    return function(order, a, b).toFloat();
  });
}

void FlxTypedGroup::clear() {
  if (!members) return;
  // The copy is needed only for listeners. They are called after the list is emptied, and the
  // members themselves aren't destroyed.
  Array<Ref<FlxBasic>> old = memberRemoved_ ? members.copy() : nullptr;
  members.clear();
  if (!old) return;
  for (Ref<FlxBasic> member : old)
    if (member) memberRemoved_->dispatch(member);
}

void FlxTypedGroup::each(const Function& function, bool recurse, bool (*wanted)(FlxBasic*)) {
  visit([&](FlxBasic* member) {
    // Members of a nested group come before the group itself. The walk enters that group even if
    // "wanted" rejects it.
    if (recurse)
      if (Ref<FlxTypedGroup> inner = groupOf(member)) inner->each(function, true, wanted);
    if (wanted(member)) function(member);
  });
}

void FlxTypedGroup::forEach(const Function& function, bool recurse) {
  each(function, recurse, [](FlxBasic*) { return true; });
}
void FlxTypedGroup::forEachAlive(const Function& function, bool recurse) {
  each(function, recurse, [](FlxBasic* b) { return b->exists.value && b->alive.value; });
}
// Looks at "alive" only, so a dead member that still exists is included, too.
void FlxTypedGroup::forEachDead(const Function& function, bool recurse) {
  each(function, recurse, [](FlxBasic* b) { return !b->alive.value; });
}
void FlxTypedGroup::forEachExists(const Function& function, bool recurse) {
  each(function, recurse, [](FlxBasic* b) { return b->exists.value; });
}
void FlxTypedGroup::forEachOfType(Class* objectClass, const Function& function, bool recurse) {
  // The class is tested inside the function because "wanted" is a plain function pointer, which
  // can't capture objectClass.
  each(Function([&](Ref<FlxBasic> member) {
         if (member->getClass()->extends(objectClass)) function(member);
       }),
       recurse, [](FlxBasic*) { return true; });
}

namespace {

template <class Test>
Ref<FlxBasic> first(const Array<Ref<FlxBasic>>& members, Test test) {
  ArrayObject* list = members.object().get();
  for (int i = 0; list && i < list->length(); ++i)
    if (FlxBasic* member = at(list, i))
      if (test(member)) return member;
  return nullptr;
}

// Uses first() with a test that never accepts, so the search runs through the whole list and adds
// 1 for each match.
template <class Test>
int count(const Array<Ref<FlxBasic>>& members, Test test) {
  int found = 0;
  first(members, [&](FlxBasic* member) {
    found += test(member);
    return false;
  });
  return found;
}

}  // namespace

Ref<Iterator> FlxTypedGroup::iterator(const Function& filter) {
  // Matches are collected beforehand, so changes to the group during the iteration don't disturb
  // it.
  auto found = Array<Ref<FlxBasic>>::make();
  for (const Ref<FlxBasic>& member : members)
    if (member && (!filter || filter(member).toBool())) found.push(member);
  return found.object()->iterator();
}

Ref<FlxBasic> FlxTypedGroup::getFirst(const Function& function) {
  return first(members, [&](FlxBasic* member) { return function(Ref(member)).toBool(); });
}

// Returns the first member of this class whose "exists" is false. Without "force", subclasses match, too. Destroyed
// members are skipped, because they can't be used again.
Ref<FlxBasic> FlxTypedGroup::getFirstAvailable(Class* objectClass, bool force) {
  return first(members, [&](FlxBasic* member) {
    return !member->exists && !member->destroyed &&
           (!objectClass || member->getClass() == objectClass || (!force && member->getClass()->extends(objectClass)));
  });
}

// Tests for null itself rather than with at(): another kind of value stored by a script occupies
// its slot, just as in add().
int FlxTypedGroup::getFirstNull() {
  ArrayObject* list = members.object().get();
  for (int i = 0; list && i < list->length(); ++i)
    if (list->at(i).isNull()) return i;
  return -1;
}

Ref<FlxBasic> FlxTypedGroup::getFirstExisting() {
  return first(members, [](FlxBasic* member) { return member->exists.value; });
}
Ref<FlxBasic> FlxTypedGroup::getFirstAlive() {
  return first(members, [](FlxBasic* member) { return member->exists.value && member->alive.value; });
}
Ref<FlxBasic> FlxTypedGroup::getFirstDead() {
  return first(members, [](FlxBasic* member) { return !member->alive.value; });
}

// A length of 0 or less means up to the end of the list. The chosen slot may be empty, so the
// result can be null even in a group with members.
Ref<FlxBasic> FlxTypedGroup::getRandom(int startIndex, int length) {
  static std::minstd_rand random{std::random_device()()};
  startIndex = std::max(startIndex, 0);
  // The sum is taken in 64 bits, since a huge length would overflow an int. Start 2 and length 3
  // in a list of 4 give min(5, 4) = 4, so index 2 or 3 is chosen.
  int end = length > 0 ? std::min<int64_t>(int64_t{startIndex} + length, members.length()) : members.length();
  // The distribution below requires a range that isn't empty.
  if (startIndex >= end) return nullptr;
  return members[std::uniform_int_distribution<int>(startIndex, end - 1)(random)];
}

int FlxTypedGroup::countLiving() {
  return count(members, [](FlxBasic* member) { return member->exists.value && member->alive.value; });
}
int FlxTypedGroup::countDead() {
  return count(members, [](FlxBasic* member) { return !member->alive.value; });
}

// Destroys the members that exceed the new limit.
int FlxTypedGroup::set_maxSize(int value) {
  maxSize.value = std::max(value, 0);
  // The next index to recycle must stay below the new limit, because recycle() reads that slot
  // directly.
  if (nextRecycled_ >= maxSize) nextRecycled_ = 0;
  // Shortens the list from its end; a limit of 0 removes nothing. The condition is read again each
  // time, since a listener may change the group. Listeners receive the member before it is
  // destroyed.
  while (maxSize > 0 && members && members.length() > maxSize) {
    Ref<FlxBasic> surplus = members.pop();
    if (!surplus) continue;
    if (memberRemoved_) memberRemoved_->dispatch(surplus);
    surplus->destroy();
  }
  return maxSize;
}

Ref<util::FlxTypedSignal> FlxTypedGroup::get_memberAdded() {
  // Made at the first access, so a group whose signals nobody asked for skips the dispatch, and
  // clear() skips its copy.
  if (!memberAdded_) memberAdded_ = make<util::FlxTypedSignal>();
  return memberAdded_;
}

Ref<util::FlxTypedSignal> FlxTypedGroup::get_memberRemoved() {
  if (!memberRemoved_) memberRemoved_ = make<util::FlxTypedSignal>();
  return memberRemoved_;
}

String FlxTypedGroup::toString() {
  // substr(1) drops the first character of the base text, as this text starts with its own
  // bracket.
  return "(length: "_s + Value(get_length()).toString() + " | "_s + FlxBasic::toString().substr(1);
}

}  // namespace flixel::group
