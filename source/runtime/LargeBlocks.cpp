// The system hands out memory in pages of 4 KB, each at its first touch. For the pixels of an atlas that
// takes longer than decoding them. So large blocks ask for pages of 2 MB.

#include <sys/mman.h>

#include <cstdint>
#include <cstdlib>
#include <new>

#ifndef __SANITIZE_ADDRESS__  // which must see every allocation itself

void* operator new(size_t size) {
  constexpr size_t kPage = 2 << 20;
  void* block = std::malloc(size ? size : 1);
  if (!block) throw std::bad_alloc();
  if (size >= 2 * kPage) {
    uintptr_t begin = (reinterpret_cast<uintptr_t>(block) + kPage - 1) & ~(kPage - 1);
    uintptr_t end = (reinterpret_cast<uintptr_t>(block) + size) & ~(kPage - 1);
    if (begin < end) madvise(reinterpret_cast<void*>(begin), end - begin, MADV_HUGEPAGE);
  }
  return block;
}
void operator delete(void* block) noexcept { std::free(block); }
void operator delete(void* block, size_t) noexcept { std::free(block); }

#endif
