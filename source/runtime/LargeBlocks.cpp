// Allocator for large blocks of memory, so that they don't fragment the heap. It replaces the C library's functions
// (malloc, free and so on), so that libraries and drivers use it, too.
//
// Bitmaps on their way to the GPU and decoded sounds need large blocks for a short time, and without a GPU, the driver
// keeps all textures in such blocks. Stored between small blocks, they would leave gaps that are too small for the next
// large block, and after an evening of songs, memory would be full of such gaps. So each large block gets a slot of its
// own, in a reserved range of virtual addresses that is much larger than the physical memory. A freed slot keeps its
// memory for the next block, up to a limit, because getting memory from the system takes longer than decoding an image.

#include <dlfcn.h>
#include <malloc.h>
#include <sys/mman.h>

#include <algorithm>
#include <cerrno>
#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <mutex>
#include <utility>

#ifndef __SANITIZE_ADDRESS__  // this allocator is disabled with the address sanitizer, which must see every allocation

extern "C" {
void* __libc_malloc(size_t size);
void* __libc_realloc(void* block, size_t size);
void* __libc_calloc(size_t count, size_t size);
void* __libc_memalign(size_t alignment, size_t size);
void __libc_free(void* block);
}

namespace {

constexpr size_t kLarge = 256 << 10;
constexpr size_t kSlotSize = 64 << 20, kSlots = 1024;
constexpr size_t kMaxCached = 32 << 20;
// Half of the slots use huge pages, of 2 MB instead of 4 KB: far fewer page faults, but wasteful for small blocks.
constexpr size_t kHuge = 4 << 20, kPage = 4 << 10, kHugePage = 2 << 20;

class LargeBlockPool {
 public:
  // Returns null if the size is out of range, or if no slot is free.
  void* allocate(size_t size, bool zeros = false) {
    if (size < kLarge || size > kSlotSize) return nullptr;
    const std::lock_guard lock(mutex_);
    if (!start_ && !reserve()) return nullptr;
    Slot* best = nullptr;  // the free slot whose memory is nearest in size
    const auto off = [size](const Slot& one) { return std::max(one.memory, size) - std::min(one.memory, size); };
    Slot* const first = slots_ + (size < kHuge ? 0 : kSlots / 2);
    for (Slot* one = first; one != first + kSlots / 2; ++one)
      if (!one->size && (!best || off(*one) < off(*best))) best = one;
    if (!best) return nullptr;
    cached_ -= best->memory;
    if (zeros) std::memset(blockOf(*best), 0, std::min(size, best->memory));
    use(*best, size);
    return blockOf(*best);
  }

  // Returns the size of a block; 0 if the block isn't in one of the slots.
  size_t sizeOf(const void* block) { return holds(block) ? slotOf(block).size : 0; }

  bool resize(void* block, size_t size) {
    if (size < kLarge || size > kSlotSize) return false;
    const std::lock_guard lock(mutex_);
    use(slotOf(block), size);
    return true;
  }

  // Returns false if the block isn't in one of the slots.
  bool deallocate(void* block) {
    if (!holds(block)) return false;
    const std::lock_guard lock(mutex_);
    Slot& slot = slotOf(block);
    slot.size = 0;
    slot.freedAt = ++freeCount_;
    cached_ += slot.memory;
    while (cached_ > kMaxCached) {
      Slot* oldest = nullptr;
      for (Slot& one : slots_)
        if (!one.size && one.memory && (!oldest || one.freedAt < oldest->freedAt)) oldest = &one;
      cached_ -= oldest->memory;
      shrink(*oldest, 0);
    }
    return true;
  }

 private:
  struct Slot {
    size_t size = 0;    // size of the block; 0 if the slot is free
    size_t memory = 0;  // physical memory that the slot may occupy
    uint64_t freedAt = 0;
  };

  bool holds(const void* block) const {
    return start_ && reinterpret_cast<uintptr_t>(block) - reinterpret_cast<uintptr_t>(start_) < kSlots * kSlotSize;
  }
  Slot& slotOf(const void* block) { return slots_[(static_cast<const char*>(block) - start_) / kSlotSize]; }
  char* blockOf(const Slot& slot) const { return start_ + (&slot - slots_) * kSlotSize; }

  void use(Slot& slot, size_t size) {
    const size_t page = &slot - slots_ < static_cast<ptrdiff_t>(kSlots / 2) ? kPage : kHugePage;
    const size_t memory = (size + page - 1) / page * page;
    if (slot.memory > memory) shrink(slot, memory);
    slot.size = size;
    slot.memory = memory;
  }
  void shrink(Slot& slot, size_t memory) {
    char* const rest = blockOf(slot) + memory;
    // The released part must read as zeros, because allocate() doesn't clear it for calloc.
    if (madvise(rest, slot.memory - memory, MADV_DONTNEED) != 0) std::memset(rest, 0, slot.memory - memory);
    slot.memory = memory;
  }

  // Reserves the range of addresses. This uses no memory yet.
  bool reserve() {
    if (std::exchange(tried_, true)) return false;
    void* const space = mmap(nullptr, kSlots * kSlotSize + kHugePage, PROT_READ | PROT_WRITE,
                             MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0);
    if (space == MAP_FAILED) return false;
    start_ = reinterpret_cast<char*>((reinterpret_cast<uintptr_t>(space) + kHugePage - 1) & ~(kHugePage - 1));
    madvise(start_, kSlots / 2 * kSlotSize, MADV_NOHUGEPAGE);  // needed on systems that use huge pages by default
    madvise(start_ + kSlots / 2 * kSlotSize, kSlots / 2 * kSlotSize, MADV_HUGEPAGE);
    // The C library normally raises these limits when it frees large blocks, but this pool has taken over all large
    // blocks. With the low defaults, the C library would return memory to the system and request it again in every
    // frame.
    mallopt(M_MMAP_THRESHOLD, kLarge);
    mallopt(M_TRIM_THRESHOLD, 16 << 20);
    mallopt(M_ARENA_MAX, 1);  // otherwise each thread has a heap of its own, with its own gaps
    return true;
  }

  std::mutex mutex_;
  char* start_ = nullptr;
  bool tried_ = false;
  Slot slots_[kSlots];
  size_t cached_ = 0;
  uint64_t freeCount_ = 0;
};
constinit LargeBlockPool largeBlocks;

}  // namespace

extern "C" {

void* malloc(size_t size) noexcept {
  void* const block = largeBlocks.allocate(size);
  return block ? block : __libc_malloc(size);
}

void free(void* block) noexcept {
  if (!largeBlocks.deallocate(block)) __libc_free(block);
}

void* calloc(size_t count, size_t size) noexcept {
  size_t all;
  void* const block = __builtin_mul_overflow(count, size, &all) ? nullptr : largeBlocks.allocate(all, true);
  return block ? block : __libc_calloc(count, size);
}

void* realloc(void* block, size_t size) noexcept {
  if (!block) return malloc(size);
  const size_t before = largeBlocks.sizeOf(block);
  if (!before) return __libc_realloc(block, size);
  if (largeBlocks.resize(block, size)) return block;
  void* const moved = size ? malloc(size) : nullptr;
  if (moved) std::memcpy(moved, block, std::min(before, size));
  if (moved || !size) free(block);
  return moved;
}

void* memalign(size_t alignment, size_t size) noexcept {
  void* const block = alignment <= kHugePage ? largeBlocks.allocate(size) : nullptr;
  return block ? block : __libc_memalign(alignment, size);
}
void* aligned_alloc(size_t alignment, size_t size) noexcept { return memalign(alignment, size); }
int posix_memalign(void** block, size_t alignment, size_t size) noexcept {
  if (alignment < sizeof(void*) || (alignment & (alignment - 1))) return EINVAL;
  void* const made = memalign(alignment, size);
  if (made) *block = made;
  return made ? 0 : ENOMEM;
}

size_t malloc_usable_size(void* block) noexcept {
  if (const size_t size = largeBlocks.sizeOf(block)) return size;
  static const auto inLibrary = reinterpret_cast<size_t (*)(void*)>(dlsym(RTLD_NEXT, "malloc_usable_size"));
  return inLibrary(block);
}

}  // extern "C"

#endif
