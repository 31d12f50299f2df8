// The heap: frees objects that reference counting doesn't free at once, and limits the memory that objects use.
//
// Reference counting frees most objects as soon as their last reference is gone. There are two exceptions: objects that
// have called freeAfterFrame() are freed at the end of the frame, and cycles (notes that link both ways, scripts that
// refer to themselves) are freed by the garbage collector, see Collector.cpp.
#pragma once

#include <cstddef>
#include <utility>
#include <vector>

#include "runtime/Object.h"

class Tracer;

class Heap {
 public:
  // Frees the objects that were waiting for the end of the frame. The main loop calls it between frames.
  static void endFrame();
  static inline int frames = 0;  // number of completed frames
  // Runs the next step of the incremental collection for about that many milliseconds. The main loop calls it between
  // frames.
  static void step(double milliseconds);
  // False pauses incremental collection, for time-critical parts of a mod. While more than half of maxBytes is in use,
  // the collection runs anyway.
  static inline bool automatic = true;
  // Full collection; returns the number of freed objects. It takes tens of milliseconds, so call it only where the
  // player waits anyway.
  static int collect();
  // Whether the heap has doubled since the last collection. During long scripts, the interpreter checks this and calls
  // collect(), because step() runs only between frames.
  static bool due() noexcept;

  static size_t objects() noexcept;  // number of all objects, garbage included
  static size_t bytes() noexcept;    // memory of objects and strings; falls when they are freed
  // Reports memory that an object has allocated itself; negative if the object has freed memory.
  static void account(ptrdiff_t bytes) noexcept;
  // Throws if "more" bytes would exceed the limit "maxBytes": a script that allocates without end must fail before the
  // computer runs out of memory. Called before large allocations, and regularly while a script runs.
  static void checkRoom(size_t more = 0);
  static size_t maxBytes;

 private:
  friend class Object;
  struct Collector;
  static void free(Object* object) noexcept;
};

// Visitor for the references of an object. The generated trace functions call it with each field that holds references.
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
  // For handles (Array, Map, Record, Function), properties and containers of the standard library.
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
  using Slot [[gnu::may_alias]] = Object*;  // the pointer inside a Ref<T>, for any T
  void slot(Slot& reference);
  void (*visit_)(Object*) = nullptr;  // called with each referenced object; if null, the references are cleared instead
};
