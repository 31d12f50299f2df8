// Enumerations as scripts know them: values with a name, an index and, for some, arguments; equal
// when those are equal.
//
//   enum class FlxTextBorderStyle { NONE, SHADOW, OUTLINE, OUTLINE_FAST };    // no arguments
//
//   class Const : public EnumValue {                                           // with arguments
//    public:
//     static Ref<Const> CInt(int v) { return value<Const>(0, v); }
//     static Ref<Const> CString(String s) { return value<Const>(1, s); }
//   };
//
// The generator takes the static functions that return the class itself as its constructors, in
// their order. Types that are plain numbers or strings with names are no enumerations: see Abstract.
#pragma once

#include <vector>

#include "runtime/Convert.h"
#include "runtime/Object.h"

class Enum;
class EnumValue;
class Function;
struct MemberRow;

struct EnumRow {
  const char* name;               // dotted
  Enum** slot;                    // EnumSlot<T>::slot
  const char* const* names;       // of the constructors, by index
  const MemberRow* constructors;  // null when none takes arguments
  int count;
};

class Enum : public Object {
 public:
  Enum() : Object(Kind::Enum) {}
  static Enum* byName(const String& name);

  HIDDEN const String& name() const { return name_; }
  HIDDEN int count() const { return row_->count; }
  HIDDEN const String& constructorName(int index) const { return names_[index]; }
  HIDDEN int arity(int index) const;
  HIDDEN int indexOf(const String& constructor) const;  // -1 when there is none
  // Throws when there is no such constructor or it needs arguments that were not given.
  HIDDEN Value create(const String& constructor, const Value* arguments, int count);
  HIDDEN Value create(int index, const Value* arguments, int count);
  // The value itself, or for a constructor with arguments the function that makes values.
  HIDDEN Value constructor(int index);
  String toString() override { return name_; }

 private:
  friend class Class;
  friend class EnumValue;
  const EnumRow* row_ = nullptr;
  String name_;
  std::vector<String> names_;
  std::vector<Ref<EnumValue>> plain_;  // values without arguments exist once
};
template <>
struct KindOf<Enum> {
  static constexpr Kind kind = Kind::Enum;
};

template <class E>
struct EnumSlot {
  static inline Enum* slot = nullptr;
};
template <class E>
Enum* enumOf() {
  if (!EnumSlot<E>::slot) Class::linkAll();
  return EnumSlot<E>::slot;
}

class EnumValue : public Object {
 public:
  EnumValue() : Object(Kind::EnumValue) {}
  HIDDEN Enum* type() const { return type_; }
  HIDDEN int index() const { return index_; }
  HIDDEN const String& name() const { return type_->constructorName(index_); }
  HIDDEN int count() const { return static_cast<int>(arguments_.size()); }
  HIDDEN const Value& operator[](int argument) const { return arguments_[argument]; }
  template <class T>
  HIDDEN T get(int argument) const {
    return arguments_[argument].to<T>();
  }
  HIDDEN bool equals(const EnumValue& other) const;
  String toString() override;  // NAME or NAME(a,b)
  HIDDEN void trace(Tracer& tracer);

 protected:
  template <class T, class... A>
  static Ref<T> value(int index, const A&... arguments) {
    if constexpr (sizeof...(A) == 0) {
      static Ref<T> shared = fill(::make<T>(), index, {});
      return index == shared->index_ ? shared : fill(::make<T>(), index, {});
    } else {
      return fill(::make<T>(), index, {Value(arguments)...});
    }
  }

 private:
  friend class Enum;
  template <class T>
  static Ref<T> fill(Ref<T> made, int index, std::vector<Value> arguments) {
    made->type_ = enumOf<T>();
    made->index_ = index;
    made->arguments_ = std::move(arguments);
    return made;
  }
  Enum* type_ = nullptr;
  int index_ = 0;
  std::vector<Value> arguments_;
};
template <>
struct KindOf<EnumValue> {
  static constexpr Kind kind = Kind::EnumValue;
};

template <class E>
  requires std::is_enum_v<E>
struct Convert<E> {
  static Value to(E value) {
    Enum* type = enumOf<E>();
    return type ? type->constructor(static_cast<int>(value)) : Value(static_cast<int>(value));
  }
  // A value of another kind counts as the first constructor, as null does for numbers.
  static E from(const Value& value) {
    if (auto* object = objectAs<EnumValue>(value.object()))
      return object->type() == enumOf<E>() ? static_cast<E>(object->index()) : E{};
    return enumOf<E>() ? E{} : static_cast<E>(value.toInt());
  }
};
