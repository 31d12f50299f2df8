// The collector frees cycles: objects that only hold each other, which counting never finds.
//
// It knows every reference that stands in a described field, an array, a map or a closure. What has more references
// than that explains is held from outside (the C++ stack, a lambda's captures) and lives, with all that it reaches.
// The rest is garbage. What the collector can't see may leak, but nothing is freed early.
//
// No frame has time for all objects at once, so it works in steps, and between them scripts move references as they
// like. Nobody tells it: that would slow down every assignment in the game. So the steps only guess, but err on one
// side. Garbage doesn't change any more, so what was garbage at the beginning is among the suspects at the end,
// beside a few live objects whose references moved at the wrong moment. Suspects that refer to each other form a
// group, mostly of two to fifty. A group is counted once more, exactly, and freed in the same step: only this judges.
//
//   Explain  counts for each object the references that stand in others
//   Reach    finds what has references from elsewhere, and all that this reaches
//   Suspect  lists the rest, forms the groups, and counts the references that stand in suspects
//   Acquit   is Reach once more, for the suspects: a long list that changed hands would take the judge too long
//   Free     judges group by group, and frees
//
// Most garbage is made in the frame that drops it. So each step begins with the new objects, judged as one group, and
// the rest of the work seldom comes up.
#include <algorithm>
#include <chrono>

#include "runtime/Array.h"
#include "runtime/Class.h"
#include "runtime/Heap.h"
#include "runtime/Map.h"
#include "runtime/NoDestructor.h"
#include "runtime/Record.h"

namespace {

using Clock = std::chrono::steady_clock;

// As long as no more than twice this lives, nobody minds garbage.
constexpr size_t kFewObjects = 20000, kFewBytes = 128 << 20;
// What holds more may hold all notes of a song, and is looked into bit by bit.
constexpr int kLong = 1000;
// Between two looks at the clock.
constexpr int kObjectsAtOnce = 64;
// A frame that made more was loading something, which stays.
constexpr size_t kManyNew = 50000;

// How far the collector is with an object. Above these each collection has two numbers of its own, so that marks
// need no clearing: an odd one for what has been explained, and the even one behind it for what was reached.
enum Mark : uint8_t { kMember, kNew, kSuspect, kFirst = 4, kLast = 254 };

enum class Phase : uint8_t { Rest, Explain, Reach, Suspect, Acquit, Free };

// A suspect's way to the one that stands for its group, the next in the group's ring, and how many references to it
// stand in suspects.
struct Link {
  uint32_t group, next, explained;
};

struct State {
  std::vector<Object*> all;                                 // the new ones stay at the end
  size_t old = 0;                                           // so many were there at the last step
  size_t objectsKept = kFewObjects, bytesKept = kFewBytes;  // by the last collection
  bool busy = false;                                        // what it frees may ask for a collection, too

  Phase phase = Phase::Rest;
  uint8_t reached = kFirst;  // the mark; one less: explained
  size_t left = 0;           // the phase goes through its list from back to front
  size_t before = 0, freed = 0;
  std::vector<Object*> listed;  // the suspects, and behind them what was reached but not yet looked into
  std::vector<Link> links;      // of the suspects
  uint32_t suspect = 0;         // the one that is looked into
  Object* open = nullptr;       // a long array, map or record, and how many places are still to come
  int placesLeft = 0;
  std::vector<Object*> members;  // of the group that is judged
  Tracer tracer;
  Clock::time_point end;
  int untilLook = 0;  // at the clock
};
constinit NoDestructor<State> lasting;
constinit State& s = lasting.value;

}  // namespace

struct Heap::Collector {
  // ---- Time, and looking into objects

  static bool spendBudget(int looked = 1) {
    if ((s.untilLook -= looked) > 0) return false;
    s.untilLook = kObjectsAtOnce;
    return Clock::now() >= s.end;
  }

  static void begin(Phase phase, size_t count) {
    s.phase = phase;
    s.left = count;
  }

  // Calls "work" for one after the other. False when the time is over, or "work" says so.
  template <class Work>
  static bool each(const std::vector<Object*>& objects, Work work) {
    s.left = std::min(s.left, objects.size());
    while (s.left > 0) {
      if (spendBudget()) return false;
      Object* object = objects[--s.left];
      if (s.left >= 16) __builtin_prefetch(objects[s.left - 16]);
      if (s.left >= 8) prefetchContents(objects[s.left - 8]);
      if (object && !work(object)) return false;
    }
    return true;
  }

  // Where the references stand that an object doesn't hold itself.
  static void prefetchContents(Object* object) {
    if (!object) return;
    if (object->kind_ == Kind::Array) {
      __builtin_prefetch(static_cast<ArrayObject*>(object)->data());
    } else if (object->kind_ == Kind::Record) {
      const Table& table = static_cast<RecordObject*>(object)->table();
      if (table.places()) __builtin_prefetch(&table.entry(0));
    }
  }

  static const Table* tableOf(Object* object) {
    if (object->kind_ == Kind::Record) return &static_cast<RecordObject*>(object)->table();
    return object->kind_ == Kind::Map ? &static_cast<MapObject*>(object)->table() : nullptr;
  }
  static int places(Object* object) {
    if (object->kind_ == Kind::Array) return static_cast<ArrayObject*>(object)->length();
    const Table* table = tableOf(object);
    return table ? table->places() : 0;
  }

  // Shows the tracer all references of an object.
  static void trace(Object* object) {
    switch (object->kind_) {
      case Kind::Array: return static_cast<ArrayObject*>(object)->trace(s.tracer);
      case Kind::Record: return static_cast<RecordObject*>(object)->trace(s.tracer);
      default: break;
    }
    if (Class* type = object->getClass())
      for (auto* own : type->traces_) own(object, s.tracer);
  }

  // The same, but a long one is only opened, and lookOn() has to follow.
  static bool look(Object* object) {
    const int count = places(object);
    if (count <= kLong) return trace(object), true;
    object->flags_ |= Object::kOpen;
    s.open = object;
    s.placesLeft = count;
    return lookOn();
  }

  // False when the time is over. Entries that move meanwhile may be missed or seen twice: it is a guess.
  static bool lookOn() {
    while (s.open) {
      const Table* table = tableOf(s.open);
      int at = std::min(s.placesLeft, places(s.open));
      s.placesLeft = std::max(0, at - kObjectsAtOnce);
      while (at > s.placesLeft) {
        if (!table) {
          s.tracer(static_cast<ArrayObject*>(s.open)->at(--at));
        } else if (const Table::Entry& entry = table->entry(--at); entry.key.tag() != Tag::Removed) {
          s.tracer(entry.key);
          s.tracer(entry.value);
        }
      }
      if (s.placesLeft == 0)
        std::exchange(s.open, nullptr)->flags_ &= ~Object::kOpen;
      else if (spendBudget(kObjectsAtOnce / 4))  // most of them have been seen already
        return false;
    }
    return true;
  }

  // ---- Lists: a dying object takes itself out

  static void list(Object* object) {
    object->flags_ |= Object::kListed;
    object->explained_ = static_cast<uint32_t>(s.listed.size());
    s.listed.push_back(object);
  }
  static void unlist(Object* object) {
    object->flags_ &= ~Object::kListed;
    object->explained_ = 0;
  }
  static void forget(Object* object) {
    if (object == s.open) s.open = nullptr;
    if (object->flags_ & Object::kListed) s.listed[object->explained_] = nullptr;
  }

  // ---- The phases. Each returns whether it is done.

  static bool explain() {
    s.tracer.visit_ = [](Object* object) { ++object->explained_; };
    return lookOn() && each(s.all, [](Object* object) {
             // It may come twice: where an object dies, one from the end takes its place.
             const uint8_t explained = s.reached - 1;
             return std::exchange(object->reached_, explained) == explained || look(object);
           });
  }

  // By something that the collector can't see.
  static bool isHeld(const Object* object, uint8_t flags = Object::kWaiting | Object::kCalled) {
    return object->refs_ != object->explained_ || object->flags_ & flags;
  }

  static void reach(Object* object) {
    if (std::exchange(object->reached_, s.reached) == s.reached) return;
    if (object->flags_ & Object::kListed) s.listed[object->explained_] = nullptr;  // no suspect any more
    list(object);
  }

  // Looks into everything that was reached.
  static bool reachOn() {
    s.tracer.visit_ = reach;
    if (!lookOn()) return false;
    while (s.listed.size() > s.links.size()) {
      if (spendBudget()) return false;
      Object* object = s.listed.back();
      s.listed.pop_back();
      if (const size_t more = s.listed.size(); more >= 8) prefetchContents(s.listed[more - 8]);
      if (!object) continue;
      unlist(object);
      if (!look(object)) return false;
    }
    return true;
  }

  static bool reachAll(uint8_t flags = Object::kWaiting | Object::kCalled) {
    return reachOn() && each(s.all, [flags](Object* object) {
             if (object->reached_ == s.reached || !isHeld(object, flags)) return true;
             reach(object);
             return reachOn();
           });
  }

  static uint32_t groupOf(uint32_t one) {
    while (s.links[one].group != one) one = s.links[one].group = s.links[s.links[one].group].group;
    return one;
  }
  static uint32_t placeOf(Object* suspect) {
    if (!(suspect->flags_ & Object::kListed)) {
      const uint32_t place = static_cast<uint32_t>(s.listed.size());
      s.links.push_back({place, place, 0});
      list(suspect);
    }
    return suspect->explained_;
  }
  static void join(Object* object) {
    if (object->reached_ == s.reached) return;
    const uint32_t place = placeOf(object);
    ++s.links[place].explained;
    const uint32_t one = groupOf(s.suspect), other = groupOf(place);
    if (one == other) return;
    s.links[other].group = one;
    std::swap(s.links[one].next, s.links[other].next);
  }
  static bool suspectRest() {
    s.tracer.visit_ = join;
    return lookOn() && each(s.all, [](Object* object) {
             if (object->reached_ == s.reached || object->reached_ == kSuspect) return true;
             object->reached_ = kSuspect;
             s.suspect = placeOf(object);
             return look(object);
           });
  }

  static bool acquit() {
    return reachOn() && each(s.listed, [](Object* object) {
             if (object->refs_ == s.links[s.left].explained) return true;
             reach(object);
             return reachOn();
           });
  }

  static bool freeGroups() {
    return each(s.listed, [](Object*) {
      size_t one = s.left;
      do {
        if (Object* object = std::exchange(s.listed[one], nullptr)) {
          unlist(object);
          addMember(object);
        }
        one = s.links[one].next;
      } while (one != s.left);
      const int looked = static_cast<int>(s.members.size());
      s.freed += freeUnreachable();
      return !spendBudget(looked);
    });
  }

  // ---- The judge

  static void addMember(Object* object) {
    object->reached_ = kMember;
    s.members.push_back(object);
  }

  // Frees those of the members that only members hold, and returns how many.
  static size_t freeUnreachable() {
    const size_t count = s.members.size();
    s.tracer.visit_ = [](Object* object) { object->explained_ += object->reached_ == kMember; };
    for (size_t i = 0; i < count; ++i) trace(s.members[i]);
    // A member that lives stands a second time behind all of them, to be looked into.
    s.tracer.visit_ = [](Object* object) {
      if (object->reached_ != kMember) return;
      object->reached_ = s.reached;
      s.members.push_back(object);
    };
    for (size_t i = 0; i < count; ++i)
      if (isHeld(s.members[i])) s.tracer.visit_(s.members[i]);
    for (size_t i = count; i < s.members.size(); ++i) trace(s.members[i]);
    s.members.resize(count);
    std::erase_if(s.members, [](Object* object) {
      object->explained_ = 0;
      return std::exchange(object->reached_, s.reached) == s.reached;
    });
    return freeMembers();
  }

  static size_t freeMembers() {
    for (Object* object : s.members) object->retain();
    for (Object* object : s.members) object->finalize();
    s.tracer.visit_ = nullptr;
    for (Object* object : s.members) trace(object);
    for (Object* object : s.members) object->release();
    const size_t freed = s.members.size();
    s.members.clear();
    return freed;
  }

  // ---- Steps

  static void collectYoung() {
    if (s.all.size() - s.old > kManyNew) return;
    for (size_t i = s.old; i < s.all.size(); ++i)
      if (places(s.all[i]) <= kLong) addMember(s.all[i]);
    freeUnreachable();
  }
  // Whatever is here by now counts as alive for the collection that is under way.
  static void adoptNew() {
    for (; s.old < s.all.size(); ++s.old) {
      Object* object = s.all[s.old];
      object->reached_ = s.phase == Phase::Explain ? s.reached - 1 : s.reached;
      if (s.phase == Phase::Reach) list(object);
    }
  }

  static void start() {
    s.reached = s.reached == kLast ? kFirst : s.reached + 2;
    s.freed = 0;
    begin(Phase::Explain, s.before = s.all.size());
  }

  static void goOn() {
    switch (s.phase) {
      case Phase::Rest: return;
      case Phase::Explain:
        if (!explain()) return;
        begin(Phase::Reach, s.all.size());
        [[fallthrough]];
      case Phase::Reach:
        if (!reachAll()) return;
        begin(Phase::Suspect, s.all.size());
        [[fallthrough]];
      case Phase::Suspect:
        if (!suspectRest()) return;
        begin(Phase::Acquit, s.listed.size());
        [[fallthrough]];
      case Phase::Acquit:
        if (!acquit()) return;
        begin(Phase::Free, s.listed.size());
        [[fallthrough]];
      case Phase::Free:
        if (!freeGroups()) return;
        finish();
    }
  }

  static void finish() {
    s.phase = Phase::Rest;
    s.listed.clear();
    s.links.clear();
    // Without what came meanwhile: it may be garbage, and the limit would run away.
    const size_t kept = std::min(s.before - std::min(s.freed, s.before), s.all.size());
    s.objectsKept = std::max(kept, kFewObjects);
    s.bytesKept = std::max(static_cast<size_t>(double(bytes()) * kept / std::max<size_t>(s.all.size(), 1)), kFewBytes);
  }

  // Gives up the collection that is under way.
  static void giveUp() {
    if (s.phase == Phase::Rest) return;
    for (Object* object : s.all) {
      object->explained_ = 0;
      object->flags_ &= ~(Object::kListed | Object::kOpen);
    }
    s.open = nullptr;
    s.listed.clear();
    s.links.clear();
  }

  // Nothing changes meanwhile, so the guess is exact and needs no judge.
  static size_t collectAll() {
    giveUp();
    start();
    s.end = Clock::time_point::max();
    explain();
    begin(Phase::Reach, s.all.size());
    reachAll(Object::kWaiting);
    for (Object* object : s.all) {
      if (object->reached_ == s.reached) continue;
      object->explained_ = 0;
      object->reached_ = s.reached;
      s.members.push_back(object);
    }
    s.old = s.all.size();
    s.freed = freeMembers();
    finish();
    return s.freed;
  }

  static double growth() { return std::max(double(s.all.size()) / s.objectsKept, double(bytes()) / s.bytesKept); }
};

// ---- What the others see of it

Object::Object(Kind kind) : reached_(kNew), kind_(kind) {
  index_ = static_cast<uint32_t>(s.all.size());
  s.all.push_back(this);
}

Object::~Object() {
  if (flags_ & (kListed | kOpen)) [[unlikely]]
    Heap::Collector::forget(this);
  if (index_ < s.old) {  // the new ones stay at the end
    s.all[index_] = s.all[--s.old];
    s.all[index_]->index_ = index_;
    index_ = static_cast<uint32_t>(s.old);
    s.all[index_] = this;
  }
  s.all[index_] = s.all.back();
  s.all[index_]->index_ = index_;
  s.all.pop_back();
}

void Tracer::slot(Slot& reference) {
  if (!reference) return;
  if (visit_) return visit_(reference);
  std::exchange(reference, nullptr)->release();
}

void Tracer::operator()(const Value& value) {
  if (!value.isObject()) return;
  if (visit_) return visit_(value.rawObject());
  const_cast<Value&>(value) = nullptr;
}

size_t Heap::objects() noexcept { return s.all.size(); }
bool Heap::due() noexcept { return Collector::growth() > 2; }

int Heap::collect() {
  if (std::exchange(s.busy, true)) return 0;
  const size_t freed = Collector::collectAll();
  // Room for the steps to come, and used once: otherwise a frame would wait for the system's pages.
  const size_t count = s.all.size();
  s.listed.assign(count * 3 / 2, nullptr);
  s.links.assign(count / 2, {});
  s.listed.clear();
  s.links.clear();
  s.busy = false;
  return static_cast<int>(freed);
}

void Heap::step(double milliseconds) {
  if (std::exchange(s.busy, true)) return;
  const Clock::time_point start = Clock::now();
  const bool wanted = automatic || bytes() >= most / 2;
  if (wanted) Collector::collectYoung();
  Collector::adoptNew();
  if (wanted) {
    const double grown = Collector::growth();
    if (s.phase == Phase::Rest && grown > 1.25) Collector::start();
    // The less room is left until the heap has doubled, the longer. Far beyond that memory is dearer than a frame.
    const std::chrono::duration<double, std::milli> time(milliseconds / std::clamp(2 - grown, 0.4, 1.0));
    s.end = grown < 4 ? start + std::chrono::duration_cast<Clock::duration>(time) : Clock::time_point::max();
    s.untilLook = kObjectsAtOnce;  // so it gets on even without time
    Collector::goOn();
  }
  s.busy = false;
}
