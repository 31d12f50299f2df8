// Life and death of objects beyond counting.
//
// Counting frees almost everything at once. Two things remain. Objects that asked for it
// (freeAfterFrame) wait for the end of the frame in which they were dropped. And cycles: notes that
// link both ways, scripts that hold themselves. For those there is the collector: see Collector.cpp.
#pragma once

#include <cstddef>
#include <utility>
#include <vector>

#include "runtime/Object.h"

class Tracer;

class Heap {
 public:
  // Frees what was dropped during the frame. The main loop calls it between frames.
  static void endFrame();
  static inline int frames = 0;  // that ended
  // Frees unreachable cycles bit by bit. The main loop calls it between frames, and waits for about so long.
  static void step(double milliseconds);
  // Whoever can't spare the time now switches it off; before memory gets short the steps go on all the same.
  static inline bool automatic = true;
  // All at once, and how many objects went. Some ten milliseconds, so only where a player waits anyway.
  static int collect();
  static bool due() noexcept;  // has the heap doubled?

  static size_t objects() noexcept;               // alive now
  static size_t bytes() noexcept;                 // of objects and text; falls when they are freed
  static void account(ptrdiff_t bytes) noexcept;  // storage that an object allocates itself
  // Throws when so much more would go beyond "most": a script that collects without end fails before the
  // whole computer does. Asked before large blocks, and by scripts now and then.
  static void checkRoom(size_t more = 0);
  static size_t most;

 private:
  friend class Object;
  struct Collector;
  static void free(Object* object) noexcept;
};

// Handed to every described field by the generated trace functions.
class Tracer {
 public:
  template <class T>
  void operator()(const Ref<T>& ref) {
    slot(reinterpret_cast<Slot&>(const_cast<Ref<T>&>(ref).pointer_));
  }
  void operator()(const Value& value);
  template <class A, class B>
  void operator()(const std::pair<A, B>& pair) {
    (*this)(pair.first);
    (*this)(pair.second);
  }
  // The handles (Array, Map, Record, Function), properties, and lists of the standard library.
  template <class T>
  void operator()(const T& handle) {
    if constexpr (requires { handle.object_; })
      (*this)(handle.object_);
    else if constexpr (requires { handle.value; })
      (*this)(handle.value);
    else if constexpr (requires { handle.begin(); })
      for (const auto& item : handle) (*this)(item);
  }

 private:
  friend class Heap;
  using Slot [[gnu::may_alias]] = Object*;  // a Ref's pointer, whatever its class
  void slot(Slot& reference);
  void (*visit_)(Object*) = nullptr;  // is told of every reference; without it they are cleared
};
