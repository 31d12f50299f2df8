#include "runtime/Heap.h"

#include <sys/mman.h>

#include <algorithm>
#include <cstdlib>
#include <new>

#include "runtime/Class.h"
#include "runtime/Array.h"
#include "runtime/Record.h"

size_t liveTextBytes();

namespace {

// As long as no more than twice this lives, nobody minds garbage.
constexpr size_t kFewObjects = 20000, kFewBytes = 128 << 20;
constexpr size_t kLarge = 64 << 10;

struct State {
  std::vector<Object*> all;
  std::vector<Object*> waiting;  // dropped during this frame
  std::vector<Object*> deep;     // dropped by an object that was itself being freed, far down
  int depth = 0;
  size_t bytes = 0;
  size_t objectsKept = kFewObjects, bytesKept = kFewBytes;  // by the last collection
  uint8_t collection = 0;
};
// Outlives every static object.
union Lasting {
  constexpr Lasting() : state() {}
  ~Lasting() {}
  State state;
};
constinit Lasting lasting;
State& state() { return lasting.state; }

// Objects of one size lie side by side in the order in which they were made, so that a game's walk over its
// sprites and their parts reads memory in a row. A place that gets free is the next to be taken.
class Places {
 public:
  // The sanitizers must see every object by itself.
#ifdef __SANITIZE_ADDRESS__
  static constexpr size_t kLargest = 0;
#else
  static constexpr size_t kLargest = 2048;
#endif

  void* take(size_t size) {
    Row& row = rows_[(size - 1) / kStep];
    if (Free* place = row.free) {
      row.free = place->next;
      return place;
    }
    size = (size + kStep - 1) / kStep * kStep;
    if (static_cast<size_t>(row.end - row.next) < size) extend(row);
    return std::exchange(row.next, row.next + size);
  }
  void giveBack(void* memory, size_t size) noexcept {
    Row& row = rows_[(size - 1) / kStep];
    row.free = new (memory) Free{row.free};
  }

 private:
  static constexpr size_t kStep = 16, kRow = 32 << 10, kPage = 2 << 20;
  struct Free {
    Free* next;
  };
  struct Row {
    Free* free = nullptr;
    char *next = nullptr, *end = nullptr;  // never used so far
  };
  void extend(Row& row) {
    if (next_ == end_) {
      next_ = static_cast<char*>(std::aligned_alloc(kPage, kPage));
      if (!next_) throwError("Out of memory");
      madvise(next_, kPage, MADV_HUGEPAGE);
      end_ = next_ + kPage;
    }
    row.next = next_;
    row.end = next_ += kRow;
  }
  Row rows_[kLargest / kStep + 1];
  char *next_ = nullptr, *end_ = nullptr;
};
constinit Places places;

}  // namespace

void* Object::operator new(size_t size) {
  if (size > kLarge) Heap::checkRoom(size);
  void* memory = size <= Places::kLargest ? places.take(size) : std::malloc(size);
  if (!memory) throwError("Out of memory");
  state().bytes += size;
  return memory;
}

void Object::operator delete(void* memory, size_t size) {
  state().bytes -= size;
  size <= Places::kLargest ? places.giveBack(memory, size) : std::free(memory);
}

Object::Object(Kind kind) : reached_(state().collection), kind_(kind) {
  std::vector<Object*>& all = state().all;
  index_ = static_cast<uint32_t>(all.size());
  all.push_back(this);
}

Object::~Object() {
  std::vector<Object*>& all = state().all;
  all[index_] = all.back();
  all[index_]->index_ = index_;
  all.pop_back();
}

void Object::unreferenced() noexcept {
  if (flags_ & kDeferred) {
    if (!(flags_ & kWaiting)) {
      flags_ |= kWaiting;
      state().waiting.push_back(this);
    }
    return;
  }
  Heap::free(this);
}

Class* Object::resolveClass() const noexcept { return class_ = classOfType(typeid(*this)); }

String Object::toString() {
  Class* type = getClass();
  return type ? type->name() : "Object"_s;
}

// A list of a million links must not need a million stack frames to go away.
void Heap::free(Object* object) noexcept {
  State& s = state();
  object->refs_ = 1;  // a Ref to "this" in a destructor changes nothing
  if (s.depth >= 100) {
    s.deep.push_back(object);
    return;
  }
  ++s.depth;
  delete object;
  --s.depth;
  while (s.depth == 0 && !s.deep.empty()) {
    Object* next = s.deep.back();
    s.deep.pop_back();
    ++s.depth;
    delete next;
    --s.depth;
  }
}

void Heap::endFrame() {
  ++frames;
  State& s = state();
  std::vector<Object*> dropped;
  while (!s.waiting.empty()) {
    dropped.clear();
    dropped.swap(s.waiting);
    for (Object* object : dropped) {
      object->flags_ &= ~Object::kWaiting;
      if (object->refs_ == 0) free(object);
    }
  }
}

size_t Heap::objects() noexcept { return state().all.size(); }
size_t Heap::bytes() noexcept { return state().bytes + liveTextBytes(); }
void Heap::account(ptrdiff_t bytes) noexcept { state().bytes += bytes; }

constinit size_t Heap::most = size_t{4} << 30;
void Heap::checkRoom(size_t more) {
  if (bytes() + more > most) [[unlikely]]
    throwError("Out of memory");
}

bool Heap::due() noexcept {
  if (!automatic && bytes() < most / 2) return false;
  return state().all.size() > 2 * state().objectsKept || bytes() > 2 * state().bytesKept;
}

// Where the references stand that an object doesn't hold itself.
const void* Heap::contents(Object* object) noexcept {
  switch (object->kind_) {
    case Kind::Array: return static_cast<ArrayObject*>(object)->data();
    case Kind::Record: {
      const Table& table = static_cast<RecordObject*>(object)->table();
      return table.count() ? &table.entry(0) : nullptr;
    }
    default: return nullptr;
  }
}

void Heap::trace(Object* object, Tracer& tracer) {
  switch (object->kind_) {
    case Kind::Array: return static_cast<ArrayObject*>(object)->trace(tracer);
    case Kind::Record: return static_cast<RecordObject*>(object)->trace(tracer);
    default: break;
  }
  Class* type = object->class_ ? object->class_ : object->resolveClass();
  if (type)
    for (auto* own : type->traces_) own(object, tracer);
}

void Tracer::slot(Slot& reference) {
  Object* object = reference;
  if (!object) return;
  switch (pass_) {
    case Pass::Explain: ++object->explained_; break;
    case Pass::Reach:
      if (object->reached_ != collection_) {
        object->reached_ = collection_;
        object->explained_ = 0;
        ++reachedCount_;
        reached_.push_back(object);
      }
      break;
    case Pass::Clear:
      reference = nullptr;
      object->release();
      break;
  }
}

void Tracer::operator()(const Value& value) {
  if (!value.isObject()) return;
  if (pass_ == Pass::Clear) {
    const_cast<Value&>(value) = nullptr;
    return;
  }
  Slot object = value.rawObject();
  slot(object);
}

int Heap::collect() {
  State& s = state();
  Tracer tracer;
  for (size_t i = 0; i < s.all.size(); ++i) {
    if (i + 16 < s.all.size()) __builtin_prefetch(s.all[i + 16]);
    if (i + 8 < s.all.size()) __builtin_prefetch(contents(s.all[i + 8]));
    trace(s.all[i], tracer);
  }

  // Numbered, so that marks need no clearing: whatever lives gets the new number.
  tracer.collection_ = s.collection = s.collection == 255 ? 1 : s.collection + 1;
  tracer.pass_ = Tracer::Pass::Reach;
  for (size_t i = 0; i < s.all.size(); ++i) {
    if (i + 16 < s.all.size()) __builtin_prefetch(s.all[i + 16]);
    Object* root = s.all[i];
    // More references than explained: somebody outside holds it.
    if (root->reached_ == s.collection ||
        (root->refs_ == root->explained_ && !(root->flags_ & Object::kWaiting)))
      continue;
    Tracer::Slot slot = root;
    tracer.slot(slot);
    while (!tracer.reached_.empty()) {
      Object* object = tracer.reached_.back();
      tracer.reached_.pop_back();
      if (size_t left = tracer.reached_.size(); left >= 8) __builtin_prefetch(contents(tracer.reached_[left - 8]));
      trace(object, tracer);
    }
  }

  std::vector<Object*> garbage;
  if (tracer.reachedCount_ < s.all.size()) {
    for (Object* object : s.all) {
      if (object->reached_ == s.collection) continue;
      object->explained_ = 0;
      object->retain();
      garbage.push_back(object);
    }
    for (Object* object : garbage) object->farewell();
    tracer.pass_ = Tracer::Pass::Clear;
    for (Object* object : garbage) trace(object, tracer);
    for (Object* object : garbage) object->release();
  }
  s.objectsKept = std::max(s.all.size(), kFewObjects);
  s.bytesKept = std::max(bytes(), kFewBytes);
  return static_cast<int>(garbage.size());
}
