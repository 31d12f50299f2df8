// A member object that is copied on first access, similar to copy-on-write. All owners share one default object, until
// C++ code or a script accesses the member of one owner: then this owner gets a copy. This saves most of the copies: a
// game uses only two or three of a sprite's ten points.
//
//   Lazy<FlxBasePoint> drag;
//   drag.value = zero;              // the default, created once by Lazy<FlxBasePoint>::sharedDefault(0.0, 0.0)
//   double slow = drag.peek().x;    // reads without copying
//   drag->x = 5;                    // copies first, like any other access
#pragma once

#include "runtime/Class.h"
#include "runtime/Convert.h"
#include "runtime/Error.h"
#include "runtime/Object.h"

template <class T>
class Lazy {
 public:
  Lazy() noexcept = default;
  Lazy(std::nullptr_t) noexcept {}
  template <class U>
    requires Becomes<U*, T*>
  Lazy(const Ref<U>& part) noexcept : value(part) {}
  Lazy(const Lazy& other) : value(other.cloneIfShared()) {}
  Lazy& operator=(const Lazy& other) {
    value = other.cloneIfShared();
    return *this;
  }

  template <class... Args>
  static Ref<T> sharedDefault(const Args&... args) {
    Ref<T> made = make<T>(args...);
    made->flags_ |= Object::kSharedDefault;
    return made;
  }
  bool isShared() const noexcept { return value && value->flags_ & Object::kSharedDefault; }

  const T& peek() const { return *value; }
  const Ref<T>& cloneIfShared() const {
    if (isShared()) value = value->clone();
    return value;
  }
  T* get() const { return cloneIfShared().get(); }
  T* operator->() const { return cloneIfShared().operator->(); }
  T& operator*() const { return *cloneIfShared(); }
  operator const Ref<T>&() const { return cloneIfShared(); }
  explicit operator bool() const noexcept { return static_cast<bool>(value); }

  mutable Ref<T> value;
};

template <class T>
struct Convert<Lazy<T>> {
  static Value to(const Lazy<T>& part) { return Value(part.cloneIfShared()); }
  // Throws instead of returning null, so that a script's "sprite.scale = 2" fails at once, with the expected class in
  // the message.
  static Lazy<T> from(const Value& value) {
    Ref<T> part = value.to<Ref<T>>();
    if (!part) throwValue(classOf<T>()->name() + " belongs there, not "_s + value.toString());
    return part;
  }
};
