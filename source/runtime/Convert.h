// Conversions between C++ types and Value, by the rules for typed fields and parameters: a number is truncated to an
// Int, any value becomes a String through its text form (null stays null), and an object of the wrong class becomes
// null.
#pragma once

#include <concepts>
#include <cstdint>
#include <limits>
#include <type_traits>

#include "runtime/Class.h"
#include "runtime/Null.h"
#include "runtime/Object.h"
#include "runtime/Value.h"

template <>
struct Convert<Value> {
  static const Value& to(const Value& value) { return value; }
  static const Value& from(const Value& value) { return value; }
};

template <>
struct Convert<bool> {
  static Value to(bool value) { return value; }
  static bool from(const Value& value) { return value.toBool(); }
};

// Integers wider than 32 bits become a Float if they don't fit into an Int. uint32_t keeps its bit pattern, because
// scripts store colours as Int.
template <std::integral T>
  requires(!std::same_as<T, bool>)
struct Convert<T> {
  static Value to(T value) {
    if constexpr (sizeof(T) <= 4) {
      return static_cast<int>(value);
    } else {
      if (value >= static_cast<T>(0) ? value <= static_cast<T>(std::numeric_limits<int>::max())
                                     : value >= static_cast<T>(std::numeric_limits<int>::min()))
        return static_cast<int>(value);
      return static_cast<double>(value);
    }
  }
  static T from(const Value& value) {
    if constexpr (std::same_as<T, uint32_t>) {
      if (value.isFloat() && value.rawFloat() > 0 && value.rawFloat() < 4294967296.0)
        return static_cast<uint32_t>(value.rawFloat());
      return static_cast<uint32_t>(value.toInt());
    } else if constexpr (sizeof(T) <= 4) {
      return static_cast<T>(value.toInt());
    } else {
      double number = value.toFloat();
      if (!(number > -9.2e18)) return number != number ? T(0) : std::numeric_limits<T>::min();
      if (std::is_unsigned_v<T> && number < 0) return 0;
      return number < 9.2e18 ? static_cast<T>(number) : std::numeric_limits<T>::max();
    }
  }
};

template <std::floating_point T>
struct Convert<T> {
  static Value to(T value) { return static_cast<double>(value); }
  static T from(const Value& value) { return static_cast<T>(value.toFloat()); }
};

template <>
struct Convert<String> {
  static Value to(const String& value) { return value; }
  static String from(const Value& value) {
    return value.isString() ? String(value.rawString()) : value.isNull() ? String() : value.toString();
  }
};

template <class T>
struct Convert<std::optional<T>> {
  static Value to(const std::optional<T>& value) { return value ? Value(*value) : Value(); }
  static std::optional<T> from(const Value& value) {
    if (value.isNull()) return {};
    return Convert<T>::from(value);
  }
};

// Downcast that returns null on failure. It compares class descriptors; only interfaces, which don't derive from
// Object, need dynamic_cast.
template <class T>
T* objectAs(Object* object) noexcept {
  if (!object) return nullptr;
  if constexpr (std::same_as<T, Object>) {
    return object;
  } else if constexpr (KindOf<T>::kind != Kind::Instance) {
    return object->kind() == KindOf<T>::kind ? static_cast<T*>(object) : nullptr;
  } else if constexpr (std::derived_from<T, Object>) {
    return object->getClass()->extends(classOf<T>()) ? static_cast<T*>(object) : nullptr;
  } else {
    return dynamic_cast<T*>(object);
  }
}

template <class T>
struct Convert<Ref<T>> {
  static Value to(const Ref<T>& ref) {
    if constexpr (std::derived_from<T, Object>)
      return static_cast<Object*>(ref.get());
    else
      return dynamic_cast<Object*>(ref.get());
  }
  static Ref<T> from(const Value& value) { return objectAs<T>(value.object()); }
};

// For parameters and results that are raw pointers. A raw pointer holds no reference, so it is valid only during the
// call.
template <class T>
  requires std::is_class_v<T>
struct Convert<T*> {
  static Value to(T* pointer) { return Convert<Ref<T>>::to(Ref<T>(pointer)); }
  static T* from(const Value& value) { return objectAs<T>(value.object()); }
};
