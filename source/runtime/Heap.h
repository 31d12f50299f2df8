// Life and death of objects beyond counting.
//
// Counting frees almost everything at once. Two things remain. Objects that asked for it
// (freeAfterFrame) wait for the end of the frame in which they were dropped. And cycles: notes that
// link both ways, scripts that hold themselves. For those the collector knows every reference that
// stands in a described field, an array, a map or a closure. What has more references than it can
// explain is held from outside (the C++ stack, a lambda's captures) and lives, with all that it
// reaches; the rest is garbage. What the collector can't see may leak, but nothing is freed early.
#pragma once

#include <cstddef>
#include <deque>
#include <utility>
#include <vector>

#include "runtime/Object.h"

class Tracer;

class Heap {
 public:
  // Frees what was dropped during the frame. The main loop calls it between frames.
  static void endFrame();
  static inline int frames = 0;  // that ended
  // Frees unreachable cycles and returns how many objects went. Never in the middle of a song's
  // frame: at screen switches, or when due() says that the heap has doubled.
  static int collect();
  static bool due() noexcept;
  // Whoever can't spare the time now switches it off; before memory gets short it is due all the same.
  static inline bool automatic = true;

  static size_t objects() noexcept;  // alive now
  static size_t bytes() noexcept;    // of objects and text; falls when they are freed
  static void account(ptrdiff_t bytes) noexcept;  // storage that an object allocates itself
  // Throws when so much more would go beyond "most": a script that collects without end fails before the
  // whole computer does. Asked before large blocks, and by scripts now and then.
  static void checkRoom(size_t more = 0);
  static size_t most;

 private:
  friend class Object;
  friend class Tracer;
  static void free(Object* object) noexcept;
  static void trace(Object* object, Tracer& tracer);
  static const void* contents(Object* object) noexcept;
};

// Handed to every described field by the generated trace functions.
class Tracer {
 public:
  template <class T>
  void operator()(const Ref<T>& ref) {
    slot(reinterpret_cast<Slot&>(const_cast<Ref<T>&>(ref).pointer_));
  }
  void operator()(const Value& value);
  template <class T>
  void operator()(const std::vector<T>& items) {
    for (const T& item : items) (*this)(item);
  }
  template <class T>
  void operator()(const std::deque<T>& items) {
    for (const T& item : items) (*this)(item);
  }
  template <class A, class B>
  void operator()(const std::pair<A, B>& pair) {
    (*this)(pair.first);
    (*this)(pair.second);
  }
  // The handles (Array, Map, Record, Function) and properties.
  template <class T>
  void operator()(const T& handle) {
    if constexpr (requires { handle.object_; })
      (*this)(handle.object_);
    else if constexpr (requires { handle.value; })
      (*this)(handle.value);
  }

 private:
  friend class Heap;
  enum class Pass : uint8_t { Explain, Reach, Clear };
  using Slot [[gnu::may_alias]] = Object*;  // a Ref's pointer, whatever its class
  void slot(Slot& reference);
  Pass pass_ = Pass::Explain;
  std::vector<Object*> reached_;
  size_t reachedCount_ = 0;
  uint8_t collection_ = 0;
};
