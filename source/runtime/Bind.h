// Templates that the generated class descriptors use to read, write and call members. Only generated code includes this
// header.
#pragma once

#include <cmath>

#include "runtime/Advice.h"
#include "runtime/Std.h"
#include "runtime/runtime.h"

// Returns the receiver of a method call: an object or a String. Strings have methods, too, but aren't objects.
template <class C>
decltype(auto) receiver(const Value& self) {
  if constexpr (std::same_as<C, String>)
    return String(self.rawString());
  else if constexpr (!std::derived_from<C, Object>)  // C is an interface
    return *dynamic_cast<C*>(self.rawObject());
  else
    return *static_cast<C*>(self.rawObject());
}

// The class that a reference or pointer parameter expects; void for other types, and for Object, which accepts every
// class.
template <class T>
struct ClassWanted : std::type_identity<void> {};
template <std::derived_from<Object> T>
  requires(!std::same_as<T, Object> && KindOf<T>::kind == Kind::Instance)
struct ClassWanted<Ref<T>> : std::type_identity<T> {};
template <std::derived_from<Object> T>
  requires(!std::same_as<T, Object> && KindOf<T>::kind == Kind::Instance)
struct ClassWanted<T*> : std::type_identity<T> {};

template <class T>
struct WithoutNull : std::type_identity<T> {};
template <class T>
struct WithoutNull<Null<T>> : std::type_identity<T> {};

template <class T>
constexpr bool kIsNumberList = false;
template <class T>
constexpr bool kIsNumberList<Array<T>> = kIsNumber<T>;

// Converts a value from a script. If it has the wrong type, the script's author gets a hint (Advice.h).
template <class T>
T convertWithHint(const Value& value) {
  using Wanted = typename ClassWanted<T>::type;
  if constexpr (!std::is_void_v<Wanted>) {
    T object = value.to<T>();
    if (!object && !value.isNull()) [[unlikely]]
      adviseAgainst(value, classOf<Wanted>());
    return object;
  } else {
    using Plain = typename WithoutNull<T>::type;
    if constexpr (kIsNumber<Plain>)
      if (value.isString() || value.isObject()) [[unlikely]]
        adviseAgainst(value);
    if constexpr (kIsNumberList<Plain>) adviseAgainstNonNumbers(value);
    if constexpr (std::is_enum_v<Plain>)
      if (value.isString()) [[unlikely]]
        adviseAgainst(value, enumOf<Plain>());
    return value.to<T>();
  }
}

// Reads and writes a field. All fields of one type share a template instantiation: with one for each field, the
// compiler would generate thousands.
template <class T>
struct BindField {
  static Value get(const void* field) { return Value(*static_cast<const T*>(field)); }
  static void set(void* field, const Value& value) { *static_cast<T*>(field) = convertWithHint<T>(value); }
};

// A field of a GUARDED class: keeps its value if the new one is invalid. "90" is valid for a number.
template <class T>
struct GuardedField {
  static void set(void* field, const Value& value) {
    using Plain = typename WithoutNull<T>::type;
    if (std::same_as<T, Plain> && value.isNull()) return;
    if constexpr (std::is_arithmetic_v<Plain>)
      if (value.isString())
        if (double number = Std::readNumber(String(value.rawString()).view()); !std::isnan(number))
          return set(field, number);
    T given = convertWithHint<T>(value);
    if constexpr (std::is_arithmetic_v<Plain>) {
      const bool fits = value.isNumber() ? std::isfinite(value.toFloat())
                                         : value.isNull() || (std::same_as<Plain, bool> && value.isBool());
      if (!fits) return;
    } else {
      if (!given) return;  // the new value isn't of the field's type
    }
    if constexpr (kIsNumberList<T>)
      for (const Value& item : given.template as<Value>())
        if (!item.isNumber() && !item.isNull()) return;
    *static_cast<T*>(field) = std::move(given);
  }
};

// Converts an argument of a method call. If "needed", a null pointer throws.
template <class A, bool needed>
decltype(auto) argument(const Value& value) {
  using T = std::remove_cvref_t<A>;
  if constexpr (needed && std::is_pointer_v<T>) {
    T given = value.to<T>();
    if (!given) throwNullReference();
    return given;
  } else {
    return convertWithHint<T>(value);
  }
}

// "needed" is a bit mask: bit i is set if argument i is a pointer that must not be null.
template <unsigned needed, class C, auto M, class R, class I, class... A>
struct BindCall;
template <unsigned needed, class C, auto M, class R, size_t... I, class... A>
struct BindCall<needed, C, M, R, std::index_sequence<I...>, A...> {
  static Value call(const Value& self, [[maybe_unused]] const Value* a) {
    if constexpr (std::is_void_v<R>) {
      (receiver<C>(self).*M)(argument<A, bool(needed >> I & 1)>(a[I])...);
      return {};
    } else {
      return Value((receiver<C>(self).*M)(argument<A, bool(needed >> I & 1)>(a[I])...));
    }
  }
};
template <class C, auto M, unsigned needed = 0>
struct BindMethod;
template <class C, class B, class R, class... A, R (B::*M)(A...), unsigned needed>
struct BindMethod<C, M, needed> : BindCall<needed, C, M, R, std::index_sequence_for<A...>, A...> {};
template <class C, class B, class R, class... A, R (B::*M)(A...) const, unsigned needed>
struct BindMethod<C, M, needed> : BindCall<needed, C, M, R, std::index_sequence_for<A...>, A...> {};

template <unsigned needed, auto F, class R, class I, class... A>
struct BindStaticCall;
template <unsigned needed, auto F, class R, size_t... I, class... A>
struct BindStaticCall<needed, F, R, std::index_sequence<I...>, A...> {
  static Value call(const Value&, [[maybe_unused]] const Value* a) {
    if constexpr (std::is_void_v<R>) {
      F(argument<A, bool(needed >> I & 1)>(a[I])...);
      return {};
    } else {
      return Value(F(argument<A, bool(needed >> I & 1)>(a[I])...));
    }
  }
};
template <auto F, unsigned needed = 0>
struct BindFunction;
template <class R, class... A, R (*F)(A...), unsigned needed>
struct BindFunction<F, needed> : BindStaticCall<needed, F, R, std::index_sequence_for<A...>, A...> {};
