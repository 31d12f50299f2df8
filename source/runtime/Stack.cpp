#include "runtime/Stack.h"

#include <pthread.h>

#include "runtime/Error.h"

// Bytes of the stack that stay free for handling a stack overflow. Enough for builds with sanitizers, too.
constexpr size_t kReserve = 256 << 10;

char* stackLimit() noexcept {
  thread_local char* const limit = [] {
    pthread_attr_t attributes;
    void* stack = nullptr;
    size_t size = 0;
    pthread_getattr_np(pthread_self(), &attributes);
    pthread_attr_getstack(&attributes, &stack, &size);
    pthread_attr_destroy(&attributes);
    return static_cast<char*>(stack) + kReserve;
  }();
  return limit;
}

void checkStack() {
  if (static_cast<char*>(__builtin_frame_address(0)) < stackLimit()) [[unlikely]]
    throwError("Stack overflow");
}
