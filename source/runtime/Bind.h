// Templates that the generated descriptors are made of: one small function per use of a member.
// Only generated code includes this.
#pragma once

#include "runtime/Advice.h"
#include "runtime/runtime.h"

// What a method is called on. Strings are no objects but have methods all the same.
template <class C>
decltype(auto) receiver(const Value& self) {
  if constexpr (std::same_as<C, String>)
    return String(self.rawString());
  else if constexpr (!std::derived_from<C, Object>)  // an interface
    return *dynamic_cast<C*>(self.rawObject());
  else
    return *static_cast<C*>(self.rawObject());
}

template <class T>
struct IsProperty : std::bool_constant<std::derived_from<T, PropertyTag>> {};

template <class C, auto M>
struct BindField {
  using T = std::remove_cvref_t<decltype(std::declval<C&>().*M)>;
  static Value get(const Value& self) {
    if constexpr (IsProperty<T>::value)
      return Value((receiver<C>(self).*M).value);
    else
      return Value(receiver<C>(self).*M);
  }
  static void set(const Value& self, const Value& value) {
    if constexpr (IsProperty<T>::value)
      (receiver<C>(self).*M).value = value.to<typename T::Type>();
    else
      receiver<C>(self).*M = value.to<T>();
  }
};

template <auto P>
struct BindStatic {
  using T = std::remove_cvref_t<decltype(*P)>;
  static Value get(const Value&) { return Value(*P); }
  static void set(const Value&, const Value& value) { *P = value.to<T>(); }
};

// What a call hands on.
template <class A, bool needed>
decltype(auto) argument(const Value& value) {
  using T = std::remove_cvref_t<A>;
  if constexpr (needed && std::is_pointer_v<T>) {
    T given = value.to<T>();
    if (!given) throwNullReference();
    return given;
  } else if constexpr (std::is_arithmetic_v<T> && !std::same_as<T, bool>) {
    if (value.isString()) [[unlikely]]
      adviseAgainst(value);
    return value.to<T>();
  } else {
    return value.to<T>();
  }
}

template <unsigned needed, class C, auto M, class R, class... A>
struct BindCall {
  static Value call(const Value& self, const Value* arguments) {
    return run(self, arguments, std::index_sequence_for<A...>());
  }
  template <size_t... I>
  static Value run(const Value& self, [[maybe_unused]] const Value* a, std::index_sequence<I...>) {
    if constexpr (std::is_void_v<R>) {
      (receiver<C>(self).*M)(argument<A, (needed >> I & 1) != 0>(a[I])...);
      return {};
    } else {
      return Value((receiver<C>(self).*M)(argument<A, (needed >> I & 1) != 0>(a[I])...));
    }
  }
};
// "needed" has a bit for each pointer that must not be null.
template <class C, auto M, unsigned needed = 0>
struct BindMethod;
template <class C, class B, class R, class... A, R (B::*M)(A...), unsigned needed>
struct BindMethod<C, M, needed> : BindCall<needed, C, M, R, A...> {};
template <class C, class B, class R, class... A, R (B::*M)(A...) const, unsigned needed>
struct BindMethod<C, M, needed> : BindCall<needed, C, M, R, A...> {};

template <auto F, unsigned needed = 0>
struct BindFunction;
template <class R, class... A, R (*F)(A...), unsigned needed>
struct BindFunction<F, needed> {
  static Value call(const Value&, const Value* arguments) {
    return run(arguments, std::index_sequence_for<A...>());
  }
  template <size_t... I>
  static Value run([[maybe_unused]] const Value* a, std::index_sequence<I...>) {
    if constexpr (std::is_void_v<R>) {
      F(argument<A, (needed >> I & 1) != 0>(a[I])...);
      return {};
    } else {
      return Value(F(argument<A, (needed >> I & 1) != 0>(a[I])...));
    }
  }
};
