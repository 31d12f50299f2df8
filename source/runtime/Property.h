// Properties: members that look like fields, but call a method when they are read or written.
//
//   class FlxSprite : public FlxObject {
//    public:
//     using Self = FlxSprite;                 // once per class that has properties
//     PROPERTY(double, alpha) = 1;            // stored; sprite->alpha = 0.5 calls set_alpha(0.5)
//     PROPERTY_ACCESSORS(double, angleRad);   // no storage; get_angleRad() and set_angleRad()
//     PROPERTY_READER(int, numFrames);        // no storage; get_numFrames() only
//     PROPERTY_FULL(double, width) = 0;       // stored; get_width() and set_width()
//     virtual double set_alpha(double value); // returns the value; does alpha.value = value
//
// The accessors are ordinary methods, which subclasses and scripts may override; they can't be bypassed by accident.
// Only the class itself accesses the stored value, as alpha.value. An override calls the base's accessor:
// FlxSprite::set_alpha(value).
//
// Each property is an object of its own C++ class, which "auto" and templates would deduce. So name the type of the
// value: double a = sprite->alpha, std::max<double>(sprite->alpha, 0).
#pragma once

#include <cstddef>
#include <type_traits>
#include <utility>

#include "runtime/Convert.h"
#include "runtime/Value.h"

struct PropertyTag {};

template <class P, class T>
class PropertyOperators : public PropertyTag {
 public:
  operator decltype(auto)() const { return self().get(); }
  explicit operator bool() const
    requires(!std::is_arithmetic_v<T> && !std::is_enum_v<T>)
  {
    return static_cast<bool>(self().get());
  }
  decltype(auto) operator->() const {
    if constexpr (std::is_pointer_v<T> || requires(const T& t) { t.operator->(); })
      return self().get();
    else
      return Arrow{self().get()};
  }
  template <class I>
  decltype(auto) operator[](const I& index) const {
    return self().get()[index];
  }
  auto begin() const
    requires requires(const T& t) { t.begin(); }
  {
    return self().get().begin();
  }
  auto end() const
    requires requires(const T& t) { t.end(); }
  {
    return self().get().end();
  }
  auto length() const { return self().get().length(); }

  template <class U>
  P& operator+=(const U& other) {
    return assign(self().get() + other);
  }
  template <class U>
  P& operator-=(const U& other) {
    return assign(self().get() - other);
  }
  template <class U>
  P& operator*=(const U& other) {
    return assign(self().get() * other);
  }
  template <class U>
  P& operator/=(const U& other) {
    return assign(self().get() / other);
  }
  P& operator++() { return assign(self().get() + 1); }
  P& operator--() { return assign(self().get() - 1); }
  template <class U>
  friend bool operator==(const P& a, const U& b) {
    return a.get() == b;
  }

 private:
  // Result of "->" for a property whose value is an object without a "->" of its own, as in rect->x.
  struct Arrow {
    T value;
    T* operator->() { return &value; }
  };
  const P& self() const { return static_cast<const P&>(*this); }
  P& assign(T value) {
    P& p = static_cast<P&>(*this);
    p.write(std::move(value));
    return p;
  }
};

template <class Access, class T, bool kGetter>
class StoredProperty : public PropertyOperators<StoredProperty<Access, T, kGetter>, T> {
 public:
  using Type = T;
  StoredProperty() = default;
  template <class U>
    requires Becomes<const U&, T>
  StoredProperty(const U& initial) : value(initial) {}
  StoredProperty(const StoredProperty&) = delete;
  StoredProperty& operator=(const StoredProperty& other) {
    write(other.get());
    return *this;
  }
  template <class U>
    requires Becomes<const U&, T>
  StoredProperty& operator=(const U& next) {
    write(next);
    return *this;
  }
  decltype(auto) get() const {
    if constexpr (kGetter)
      return Access::read(this);
    else
      return static_cast<const T&>(value);
  }
  void write(T next) { Access::write(this, std::move(next)); }

  T value{};
};

template <class Access, class T>
class ComputedProperty : public PropertyOperators<ComputedProperty<Access, T>, T> {
 public:
  using Type = T;
  ComputedProperty() = default;
  ComputedProperty(const ComputedProperty&) = delete;
  ComputedProperty& operator=(const ComputedProperty& other) {
    write(other.get());
    return *this;
  }
  template <class U>
    requires Becomes<const U&, T>
  ComputedProperty& operator=(const U& next) {
    write(next);
    return *this;
  }
  T get() const { return Access::read(this); }
  void write(T next) { Access::write(this, std::move(next)); }
};

template <class P>
  requires std::derived_from<P, PropertyTag>
struct Convert<P> {
  static Value to(const P& property) { return Value(property.get()); }
};

#define PROPERTY_OWNER(name)                                                                               \
  static Self* owner(const void* at) {                                                                     \
    return reinterpret_cast<Self*>(reinterpret_cast<char*>(const_cast<void*>(at)) - offsetof(Self, name)); \
  }
#define PROPERTY(T, name)                                                             \
  struct name##_access {                                                              \
    PROPERTY_OWNER(name)                                                              \
    static void write(void* at, T value) { owner(at)->set_##name(std::move(value)); } \
  };                                                                                  \
  StoredProperty<name##_access, T, false> name
#define PROPERTY_FULL(T, name)                                                        \
  struct name##_access {                                                              \
    PROPERTY_OWNER(name)                                                              \
    static T read(const void* at) { return owner(at)->get_##name(); }                 \
    static void write(void* at, T value) { owner(at)->set_##name(std::move(value)); } \
  };                                                                                  \
  StoredProperty<name##_access, T, true> name
#define PROPERTY_ACCESSORS(T, name)                                                   \
  struct name##_access {                                                              \
    PROPERTY_OWNER(name)                                                              \
    static T read(const void* at) { return owner(at)->get_##name(); }                 \
    static void write(void* at, T value) { owner(at)->set_##name(std::move(value)); } \
  };                                                                                  \
  [[no_unique_address]] ComputedProperty<name##_access, T> name
#define PROPERTY_READER(T, name)                                      \
  struct name##_access {                                              \
    PROPERTY_OWNER(name)                                              \
    static T read(const void* at) { return owner(at)->get_##name(); } \
  };                                                                  \
  [[no_unique_address]] ComputedProperty<name##_access, T> name
// Static properties. They store nothing, so scripts and C++ always call the accessors:
//
//   STATIC_PROPERTY(bool, fullscreen);   static bool get_fullscreen();   static bool set_fullscreen(bool value);
#define STATIC_PROPERTY(T, name)                                        \
  struct name##_access {                                                \
    static T read(const void*) { return get_##name(); }                 \
    static void write(void*, T value) { set_##name(std::move(value)); } \
  };                                                                    \
  static inline ComputedProperty<name##_access, T> name
#define STATIC_READER(T, name)                          \
  struct name##_access {                                \
    static T read(const void*) { return get_##name(); } \
  };                                                    \
  static inline const ComputedProperty<name##_access, T> name
