#include "runtime/Heap.h"

#include <sys/mman.h>

#include <algorithm>
#include <cstdlib>
#include <new>

#include "runtime/Class.h"
#include "runtime/NoDestructor.h"

size_t liveTextBytes();

namespace {

constexpr size_t kLarge = 64 << 10;

struct State {
  std::vector<Object*> waiting;  // to be freed at the end of this frame, if they still have no references
  std::vector<Object*> deep;     // to be freed later, because the recursion of free() was too deep
  int depth = 0;
  size_t bytes = 0;
};
constinit NoDestructor<State> lasting;
State& state() { return lasting.value; }

// Allocator for small objects, with a free list for each size class. Objects of the same size are stored next to each
// other, in the order of their creation, so that a loop over sprites and their parts reads memory sequentially. The
// slot that was freed last is reused first.
class SmallObjectPool {
 public:
  // The pool is disabled with the address sanitizer, which must see each allocation.
#ifdef __SANITIZE_ADDRESS__
  static constexpr size_t kLargest = 0;
#else
  static constexpr size_t kLargest = 2048;
#endif

  void* allocate(size_t size) {
    SizeClass& sizeClass = sizeClasses_[(size - 1) / kStep];
    if (Free* slot = sizeClass.free) {
      sizeClass.free = slot->next;
      if (sizeClass.free)  // prefetch the next free slot: it may be anywhere in memory after a large screen was freed
        for (size_t line = 0; line < size; line += 64)
          __builtin_prefetch(reinterpret_cast<char*>(sizeClass.free) + line, 1);
      return slot;
    }
    size = (size + kStep - 1) / kStep * kStep;
    if (static_cast<size_t>(sizeClass.end - sizeClass.next) < size) extend(sizeClass);
    return std::exchange(sizeClass.next, sizeClass.next + size);
  }
  void deallocate(void* memory, size_t size) noexcept {
    SizeClass& sizeClass = sizeClasses_[(size - 1) / kStep];
    sizeClass.free = new (memory) Free{sizeClass.free};
  }

 private:
  static constexpr size_t kStep = 16, kChunk = 32 << 10, kPage = 2 << 20;
  struct Free {
    Free* next;
  };
  struct SizeClass {
    Free* free = nullptr;
    char *next = nullptr, *end = nullptr;  // part of the current chunk that was never used
  };
  void extend(SizeClass& sizeClass) {
    if (next_ == end_) {
      void* page = std::aligned_alloc(kPage, kPage);
      if (!page) throwError("Out of memory");  // nothing was changed, so a later attempt may succeed
      madvise(page, kPage, MADV_HUGEPAGE);
      next_ = static_cast<char*>(page);
      end_ = next_ + kPage;
    }
    sizeClass.next = next_;
    sizeClass.end = next_ += kChunk;
  }
  SizeClass sizeClasses_[kLargest / kStep + 1];
  char *next_ = nullptr, *end_ = nullptr;
};
constinit SmallObjectPool smallObjects;

}  // namespace

void* Object::operator new(size_t size) {
  if (size > kLarge) Heap::checkRoom(size);
  void* memory = size <= SmallObjectPool::kLargest ? smallObjects.allocate(size) : std::malloc(size);
  if (!memory) throwError("Out of memory");
  state().bytes += size;
  return memory;
}

void Object::operator delete(void* memory, size_t size) {
  state().bytes -= size;
  size <= SmallObjectPool::kLargest ? smallObjects.deallocate(memory, size) : std::free(memory);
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

// Destroys an object. Limits the recursion: freeing a linked list of a million objects must not need a million stack
// frames.
void Heap::free(Object* object) noexcept {
  State& s = state();
  object->refs_ = 1;  // so that a Ref to "this" in a destructor doesn't free the object again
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

size_t Heap::bytes() noexcept { return state().bytes + liveTextBytes(); }
void Heap::account(ptrdiff_t bytes) noexcept { state().bytes += bytes; }

constinit size_t Heap::maxBytes = size_t{4} << 30;
void Heap::checkRoom(size_t more) {
  if (bytes() + more > maxBytes) [[unlikely]]
    throwError("Out of memory");
}
