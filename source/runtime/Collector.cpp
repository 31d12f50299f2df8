// Garbage collector for reference cycles: trial deletion in incremental steps, without a write barrier, and with an
// exact recount before anything is freed.
//
// Reference counting never frees objects that refer to each other. So the collector scans all objects and counts, for
// each of them, the references that are stored in objects: in fields, arrays, maps, records and closures. These
// references are "internal". An object that has other references, too, is in use from outside (a root), for example by
// a variable on the C++ stack or by a lambda's capture. It is alive, and so is everything reachable from it. All other
// objects are garbage. A reference that the collector can't see counts as a reference from outside: an object may leak,
// but is never freed too early.
//
// A frame has no time for all this, so a collection runs in steps between frames. Scripts change references between the
// steps, and the collector isn't notified, because a write barrier would slow down every assignment in the game. So the
// counts may be wrong, and the objects that seem to be garbage are only suspects. They include everything that was
// garbage when the collection began, because garbage no longer changes, and a few live objects whose references changed
// at the wrong moment. Suspects that refer to each other form a group, mostly of 2 to 50 objects. The collector counts
// the references within a group once more and frees its garbage in the same step. No script runs in between (stop the
// world), so this recount is exact.
//
// The phases of a collection:
//   CountReferences   counts the internal references of each object
//   MarkLive          marks the objects in use from outside, and all that is reachable from them, as alive
//   GroupSuspects     lists the other objects, forms the groups, and counts the references between suspects
//   MarkLiveSuspects  marks a suspect as alive if anything but a suspect refers to it, and then everything that is
//                     reachable from it. This keeps the groups small, because the recount of a group can't pause
//   FreeGroups        recounts each group and frees its garbage
//
// Most garbage is created in the same frame in which it is dropped. So each step first treats the objects created since
// the last step (the young generation) as one group: it counts their references and frees their garbage. After that,
// the heap seldom grows enough to start a collection.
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

// The heap's growth is computed from at least this size, because garbage in a small heap does no harm: the first
// collection can wait until the heap is larger.
constexpr size_t kFewObjects = 20000, kFewBytes = 128 << 20;
// Containers with more entries than this, such as the array of a song's notes, are scanned in parts.
constexpr int kLong = 1000;
// Number of objects to scan between two checks of the elapsed time.
constexpr int kObjectsAtOnce = 64;
// If more objects were created since the last step, collectYoung() does nothing: the game has loaded something that
// stays alive, so a scan would take long and free little.
constexpr size_t kManyNew = 50000;

// Values of Object::mark_. Each collection has two marks of its own: an even number (State::liveMark) for live objects,
// and the odd number before it for objects that CountReferences has scanned. Both rise by 2 with each collection, so
// that old marks needn't be cleared. kMember: in the group that is being recounted; kNew: created since the last step;
// kSuspect: scanned by GroupSuspects.
enum Mark : uint8_t { kMember, kNew, kSuspect, kFirst = 4, kLast = 254 };

// Idle: no collection is running.
enum class Phase : uint8_t { Idle, CountReferences, MarkLive, GroupSuspects, MarkLiveSuspects, FreeGroups };

// Data of a suspect. Its index in State::links is the suspect's index in State::listed. The groups are a union-find
// structure of such indices: "group" leads to the representative of the suspect's group, "next" links all suspects of
// the group in a ring. "references" is the number of references that suspects hold to this suspect.
struct Link {
  uint32_t group, next, references;
};

struct State {
  std::vector<Object*> all;  // all objects; those created since the last step are at the end
  size_t old = 0;            // index of the first object created since the last step
  size_t objectsKept = kFewObjects, bytesKept = kFewBytes;  // size of the heap after the last collection
  bool busy = false;  // a step or a full collection is running; another one that a destructor requests is ignored

  Phase phase = Phase::Idle;
  uint8_t liveMark = kFirst;  // mark of live objects in this collection: see Mark
  size_t left = 0;            // number of objects left to visit, last one first: also the current object's index
  size_t before = 0, freed = 0;
  std::vector<Object*> listed;      // the suspects, followed by the mark stack: live objects that aren't scanned yet
  std::vector<Link> links;          // one for each suspect
  uint32_t suspect = 0;             // index of the suspect that is being scanned
  Object* partlyScanned = nullptr;  // long array, map or record of which a part is scanned; null if there is none
  int entriesLeft = 0;              // number of entries of partlyScanned that aren't scanned yet
  std::vector<Object*> members;     // objects of the group that is being recounted
  Tracer tracer;
  Clock::time_point end;
  int untilLook = 0;  // objects to scan before the next look at the clock
};
constinit NoDestructor<State> lasting;
constinit State& s = lasting.value;

}  // namespace

struct Heap::Collector {
  // ---- Time limit and scanning

  // Counts scanned objects. Returns true if the time budget of this step is used up.
  static bool spendBudget(int scanned = 1) {
    if ((s.untilLook -= scanned) > 0) return false;
    s.untilLook = kObjectsAtOnce;
    return Clock::now() >= s.end;
  }

  static void begin(Phase phase, size_t count) {
    s.phase = phase;
    s.left = count;
  }

  // Calls "work" for each object that the phase hasn't visited yet. Returns false if the time budget is used up or
  // "work" returns false; the next step then continues with the next object.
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

  // Prefetches the entries of an array or record, which are stored outside of the object itself.
  static void prefetchContents(Object* object) {
    if (!object) return;
    if (object->kind_ == Kind::Array) {
      __builtin_prefetch(static_cast<ArrayObject*>(object)->data());
    } else if (object->kind_ == Kind::Record) {
      const Table& table = static_cast<RecordObject*>(object)->table();
      if (table.slotCount()) __builtin_prefetch(&table.entry(0));
    }
  }

  static const Table* tableOf(Object* object) {
    if (object->kind_ == Kind::Record) return &static_cast<RecordObject*>(object)->table();
    return object->kind_ == Kind::Map ? &static_cast<MapObject*>(object)->table() : nullptr;
  }
  static int containerSize(Object* object) {
    if (object->kind_ == Kind::Array) return static_cast<ArrayObject*>(object)->length();
    const Table* table = tableOf(object);
    return table ? table->slotCount() : 0;
  }

  // Passes all references of an object to the tracer.
  static void trace(Object* object) {
    switch (object->kind_) {
      case Kind::Array: return static_cast<ArrayObject*>(object)->trace(s.tracer);
      case Kind::Record: return static_cast<RecordObject*>(object)->trace(s.tracer);
      default: break;
    }
    if (Class* type = object->getClass())
      for (auto* own : type->traces_) own(object, s.tracer);
  }

  // Like trace(), but scans a long container in parts. Returns false if the time budget is used up before the
  // container's end; the next step must then call continueScan() first.
  static bool scan(Object* object) {
    const int count = containerSize(object);
    if (count <= kLong) return trace(object), true;
    object->flags_ |= Object::kPartlyScanned;
    s.partlyScanned = object;
    s.entriesLeft = count;
    return continueScan();
  }

  // Continues with the container that is partly scanned, if any. Returns false if the time budget is used up. Entries
  // that move between two steps may be missed or counted twice. That does no harm, because only the recount of a group
  // has to be exact.
  static bool continueScan() {
    while (s.partlyScanned) {
      const Table* table = tableOf(s.partlyScanned);
      int at = std::min(s.entriesLeft, containerSize(s.partlyScanned));
      s.entriesLeft = std::max(0, at - kObjectsAtOnce);
      while (at > s.entriesLeft) {
        if (!table) {
          s.tracer(static_cast<ArrayObject*>(s.partlyScanned)->at(--at));
        } else if (const Table::Entry& entry = table->entry(--at); entry.key.tag() != Tag::Removed) {
          s.tracer(entry.key);
          s.tracer(entry.value);
        }
      }
      if (s.entriesLeft == 0)
        std::exchange(s.partlyScanned, nullptr)->flags_ &= ~Object::kPartlyScanned;
      else if (spendBudget(kObjectsAtOnce / 4))  // 4 entries count as 1 object, because most refer to visited objects
        return false;
    }
    return true;
  }

  // ---- The list of suspects and the mark stack

  // While an object is in s.listed, its internalRefs_ is its index there, so that its destructor can remove it from the
  // list.
  static void list(Object* object) {
    object->flags_ |= Object::kListed;
    object->internalRefs_ = static_cast<uint32_t>(s.listed.size());
    s.listed.push_back(object);
  }
  static void unlist(Object* object) {
    object->flags_ &= ~Object::kListed;
    object->internalRefs_ = 0;
  }
  static void forget(Object* object) {
    if (object == s.partlyScanned) s.partlyScanned = nullptr;
    if (object->flags_ & Object::kListed) s.listed[object->internalRefs_] = nullptr;
  }

  // ---- Phases
  // Each function returns true when its phase is complete, and false when the time budget is used up.

  static bool countReferences() {
    s.tracer.visit_ = [](Object* object) { ++object->internalRefs_; };
    return continueScan() && each(s.all, [](Object* object) {
             // When an object is destroyed, another object moves to its index. The loop may then reach the moved object
             // twice, and the mark prevents a second scan.
             const uint8_t scannedMark = s.liveMark - 1;
             return std::exchange(object->mark_, scannedMark) == scannedMark || scan(object);
           });
  }

  // Returns true if an object is in use from outside (a root): not all of its references are internal, or one of
  // "flags" is set, which means that C++ code uses the object through a raw pointer.
  static bool isUsedFromOutside(const Object* object, uint8_t flags = Object::kWaiting | Object::kSkipIncremental) {
    return object->refs_ != object->internalRefs_ || object->flags_ & flags;
  }

  // Marks an object as alive and puts it on the mark stack.
  static void markLive(Object* object) {
    if (std::exchange(object->mark_, s.liveMark) == s.liveMark) return;
    if (object->flags_ & Object::kListed) s.listed[object->internalRefs_] = nullptr;  // it isn't a suspect any more
    list(object);
  }

  // Scans the objects on the mark stack until it is empty.
  static bool scanMarkStack() {
    s.tracer.visit_ = markLive;
    if (!continueScan()) return false;
    while (s.listed.size() > s.links.size()) {
      if (spendBudget()) return false;
      Object* object = s.listed.back();
      s.listed.pop_back();
      if (const size_t more = s.listed.size(); more >= 8) prefetchContents(s.listed[more - 8]);
      if (!object) continue;
      unlist(object);
      if (!scan(object)) return false;
    }
    return true;
  }

  static bool markAllLive(uint8_t flags = Object::kWaiting | Object::kSkipIncremental) {
    return scanMarkStack() && each(s.all, [flags](Object* object) {
             if (object->mark_ == s.liveMark || !isUsedFromOutside(object, flags)) return true;
             markLive(object);
             return scanMarkStack();
           });
  }

  // Returns the index of the suspect that represents the group of suspect "one" (union-find).
  static uint32_t groupOf(uint32_t one) {
    while (s.links[one].group != one) one = s.links[one].group = s.links[s.links[one].group].group;
    return one;
  }
  // Returns a suspect's index in s.listed. Adds the suspect if it isn't listed yet.
  static uint32_t suspectIndex(Object* suspect) {
    if (!(suspect->flags_ & Object::kListed)) {
      const uint32_t index = static_cast<uint32_t>(s.listed.size());
      s.links.push_back({index, index, 0});
      list(suspect);
    }
    return suspect->internalRefs_;
  }
  // Called for each object that the suspect at s.suspect refers to: counts the reference, and merges the groups of the
  // two suspects.
  static void join(Object* object) {
    if (object->mark_ == s.liveMark) return;
    const uint32_t index = suspectIndex(object);
    ++s.links[index].references;
    const uint32_t one = groupOf(s.suspect), other = groupOf(index);
    if (one == other) return;
    s.links[other].group = one;
    std::swap(s.links[one].next, s.links[other].next);
  }
  static bool groupSuspects() {
    s.tracer.visit_ = join;
    return continueScan() && each(s.all, [](Object* object) {
             if (object->mark_ == s.liveMark || object->mark_ == kSuspect) return true;
             object->mark_ = kSuspect;
             s.suspect = suspectIndex(object);
             return scan(object);
           });
  }

  static bool markLiveSuspects() {
    return scanMarkStack() && each(s.listed, [](Object* object) {
             if (object->refs_ == s.links[s.left].references) return true;  // only suspects refer to it
             markLive(object);
             return scanMarkStack();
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
      const int scanned = static_cast<int>(s.members.size());
      s.freed += freeUnreachable();
      return !spendBudget(scanned);
    });
  }

  // ---- Recount of a group

  static void addMember(Object* object) {
    object->mark_ = kMember;
    s.members.push_back(object);
  }

  // Frees the objects of the group that aren't reachable from outside of it, and returns their number. Must not pause:
  // the recount is exact only while no script runs.
  static size_t freeUnreachable() {
    const size_t count = s.members.size();
    s.tracer.visit_ = [](Object* object) { object->internalRefs_ += object->mark_ == kMember; };
    for (size_t i = 0; i < count; ++i) trace(s.members[i]);
    // Appends the live objects to s.members a second time, and scans them there: the objects of the group that they
    // refer to are alive, too.
    s.tracer.visit_ = [](Object* object) {
      if (object->mark_ != kMember) return;
      object->mark_ = s.liveMark;
      s.members.push_back(object);
    };
    for (size_t i = 0; i < count; ++i)
      if (isUsedFromOutside(s.members[i])) s.tracer.visit_(s.members[i]);
    for (size_t i = count; i < s.members.size(); ++i) trace(s.members[i]);
    s.members.resize(count);
    // Keeps only the garbage in the list, and gives every object of the group the live mark.
    std::erase_if(s.members, [](Object* object) {
      object->internalRefs_ = 0;
      return std::exchange(object->mark_, s.liveMark) == s.liveMark;
    });
    return freeMembers();
  }

  // Runs all finalizers before any field is cleared, because a finalizer may use other objects of the group.
  static size_t freeMembers() {
    for (Object* object : s.members) object->retain();
    for (Object* object : s.members) object->finalize();
    s.tracer.visit_ = nullptr;  // without a visitor, trace() clears the references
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
      if (containerSize(s.all[i]) <= kLong) addMember(s.all[i]);
    freeUnreachable();
  }
  // Adds the objects created since the last step to the old ones. The running collection treats these new objects as
  // scanned (during CountReferences) or alive (later), and doesn't count the references that they hold. So the objects
  // to which they refer seem to be in use from outside, and stay alive.
  static void adoptNew() {
    for (; s.old < s.all.size(); ++s.old) {
      Object* object = s.all[s.old];
      object->mark_ = s.phase == Phase::CountReferences ? s.liveMark - 1 : s.liveMark;
      if (s.phase == Phase::MarkLive) list(object);
    }
  }

  static void start() {
    s.liveMark = s.liveMark == kLast ? kFirst : s.liveMark + 2;
    s.freed = 0;
    begin(Phase::CountReferences, s.before = s.all.size());
  }

  static void goOn() {
    switch (s.phase) {
      case Phase::Idle: return;
      case Phase::CountReferences:
        if (!countReferences()) return;
        begin(Phase::MarkLive, s.all.size());
        [[fallthrough]];
      case Phase::MarkLive:
        if (!markAllLive()) return;
        begin(Phase::GroupSuspects, s.all.size());
        [[fallthrough]];
      case Phase::GroupSuspects:
        if (!groupSuspects()) return;
        begin(Phase::MarkLiveSuspects, s.listed.size());
        [[fallthrough]];
      case Phase::MarkLiveSuspects:
        if (!markLiveSuspects()) return;
        begin(Phase::FreeGroups, s.listed.size());
        [[fallthrough]];
      case Phase::FreeGroups:
        if (!freeGroups()) return;
        finish();
    }
  }

  static void finish() {
    s.phase = Phase::Idle;
    s.listed.clear();
    s.links.clear();
    // Doesn't count objects created during the collection: many of them may be garbage, and counting them would delay
    // the next collection every time.
    const size_t kept = std::min(s.before - std::min(s.freed, s.before), s.all.size());
    s.objectsKept = std::max(kept, kFewObjects);
    s.bytesKept = std::max(static_cast<size_t>(double(bytes()) * kept / std::max<size_t>(s.all.size(), 1)), kFewBytes);
  }

  // Abandons the running incremental collection, because a full collection begins.
  static void giveUp() {
    if (s.phase == Phase::Idle) return;
    for (Object* object : s.all) {
      object->internalRefs_ = 0;
      object->flags_ &= ~(Object::kListed | Object::kPartlyScanned);
    }
    s.partlyScanned = nullptr;
    s.listed.clear();
    s.links.clear();
  }

  // Full collection. No script runs between its phases (stop the world), so CountReferences and MarkLive are exact, and
  // no recount is needed. Also frees objects with kSkipIncremental: see skipIncremental().
  static size_t collectAll() {
    giveUp();
    start();
    s.end = Clock::time_point::max();
    countReferences();
    begin(Phase::MarkLive, s.all.size());
    markAllLive(Object::kWaiting);
    for (Object* object : s.all) {
      if (object->mark_ == s.liveMark) continue;
      object->internalRefs_ = 0;
      object->mark_ = s.liveMark;
      s.members.push_back(object);
    }
    s.old = s.all.size();
    s.freed = freeMembers();
    finish();
    return s.freed;
  }

  static double growth() { return std::max(double(s.all.size()) / s.objectsKept, double(bytes()) / s.bytesKept); }
};

// ---- Methods of Object, Tracer and Heap

Object::Object(Kind kind) : mark_(kNew), kind_(kind) {
  index_ = static_cast<uint32_t>(s.all.size());
  s.all.push_back(this);
}

Object::~Object() {
  if (flags_ & (kListed | kPartlyScanned)) [[unlikely]]
    Heap::Collector::forget(this);
  if (index_ < s.old) {  // the last old object takes the free index, so that the new objects stay at the end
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
  // Allocates the lists for the next steps now, and writes to them once. Otherwise the page faults of the first use
  // would delay a frame.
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
  const bool wanted = automatic || bytes() >= maxBytes / 2;
  if (wanted) Collector::collectYoung();
  Collector::adoptNew();
  if (wanted) {
    const double grown = Collector::growth();
    if (s.phase == Phase::Idle && grown > 1.25) Collector::start();
    // Steps get up to 2.5 times longer, until the heap has grown to 1.6 times its size after the last collection. Once
    // it has grown to four times that size, a single step completes the collection, because running out of memory is
    // worse than a late frame.
    const std::chrono::duration<double, std::milli> time(milliseconds / std::clamp(2 - grown, 0.4, 1.0));
    s.end = grown < 4 ? start + std::chrono::duration_cast<Clock::duration>(time) : Clock::time_point::max();
    s.untilLook = kObjectsAtOnce;  // scans at least this many objects, even if no time is left
    Collector::goOn();
  }
  s.busy = false;
}
