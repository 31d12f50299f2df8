// Templates that the generated descriptors are made of: one small function per use of a member.
// Only generated code includes this.
#pragma once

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

template <class C, auto M, class R, class... A>
struct BindCall {
  static Value call(const Value& self, const Value* arguments) {
    return run(self, arguments, std::index_sequence_for<A...>());
  }
  template <size_t... I>
  static Value run(const Value& self, [[maybe_unused]] const Value* a, std::index_sequence<I...>) {
    if constexpr (std::is_void_v<R>) {
      (receiver<C>(self).*M)(a[I].template to<std::remove_cvref_t<A>>()...);
      return {};
    } else {
      return Value((receiver<C>(self).*M)(a[I].template to<std::remove_cvref_t<A>>()...));
    }
  }
};
template <class C, auto M>
struct BindMethod;
template <class C, class B, class R, class... A, R (B::*M)(A...)>
struct BindMethod<C, M> : BindCall<C, M, R, A...> {};
template <class C, class B, class R, class... A, R (B::*M)(A...) const>
struct BindMethod<C, M> : BindCall<C, M, R, A...> {};

template <auto F>
struct BindFunction;
template <class R, class... A, R (*F)(A...)>
struct BindFunction<F> {
  static Value call(const Value&, const Value* arguments) {
    return run(arguments, std::index_sequence_for<A...>());
  }
  template <size_t... I>
  static Value run([[maybe_unused]] const Value* a, std::index_sequence<I...>) {
    if constexpr (std::is_void_v<R>) {
      F(a[I].template to<std::remove_cvref_t<A>>()...);
      return {};
    } else {
      return Value(F(a[I].template to<std::remove_cvref_t<A>>()...));
    }
  }
};
