// Enums as scripts know them (algebraic data types): values with a name, an index and possibly arguments. Two values
// are equal if they have the same index and equal arguments.
//
//   enum class FlxTextBorderStyle { NONE, SHADOW, OUTLINE, OUTLINE_FAST };    // no arguments
//
//   class Const : public EnumValue {                                           // with arguments
//    public:
//     static Ref<Const> CInt(int v) { return value<Const>(0, v); }
//     static Ref<Const> CString(String s) { return value<Const>(1, s); }
//   };
//
// The binding generator treats static functions that return the class itself as the enum's constructors, in order of
// declaration. Named numbers or strings aren't enums: see Abstract.
#pragma once

#include <new>
#include <vector>

#include "runtime/Convert.h"
#include "runtime/Object.h"

class Enum;
class EnumValue;
class Function;
struct MemberRow;

struct EnumRow {
  const char* name;               // fully qualified, with dots
  Enum** slot;                    // address of EnumSlot<T>::slot, which enumOf<T>() reads
  const char* const* names;       // names of the constructors, by index
  const MemberRow* constructors;  // null for an "enum class", whose constructors have no parameters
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
  // Creates a value. Throws if there is no such constructor, or if it takes a different number of arguments.
  HIDDEN Value create(const String& constructor, const Value* arguments, int count);
  HIDDEN Value create(int index, const Value* arguments, int count);
  // Returns the value of a constructor. If the constructor has parameters, returns a function that creates values.
  HIDDEN Value constructor(int index);
  String toString() override { return name_; }

 private:
  friend class Class;
  friend class EnumValue;
  EnumValue* plain(int index) const;  // shared value of a constructor without parameters; null if not created yet
  void setPlain(int index, EnumValue* value);
  const EnumRow* row_ = nullptr;
  String name_;
  std::vector<String> names_;
  std::vector<Ref<EnumValue>> plain_;  // shared values of constructors without parameters; may be null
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
  HIDDEN int count() const { return count_; }
  HIDDEN const Value& operator[](int argument) const { return arguments()[argument]; }
  template <class T>
  HIDDEN T get(int argument) const {
    return arguments()[argument].to<T>();
  }
  HIDDEN bool equals(const EnumValue& other) const;
  String toString() override;  // NAME; with arguments: NAME(a,b)
  HIDDEN void trace(Tracer& tracer);
  using Object::operator new;
  using Object::operator delete;
  // Frees the object with its real size, which depends on the number of arguments.
  static void operator delete(EnumValue* value, std::destroying_delete_t) {
    const size_t size = sizeof(EnumValue) + value->count_ * sizeof(Value);
    value->~EnumValue();
    Object::operator delete(value, size);
  }

 protected:
  ~EnumValue() override;
  template <class T, class... A>
  static Ref<T> value(int index, const A&... arguments) {
    // The arguments are stored in the same allocation, after the object, because syntax trees contain very many of
    // these values.
    static_assert(sizeof(T) == sizeof(EnumValue));
    Enum* type = enumOf<T>();
    if constexpr (sizeof...(A) == 0)
      if (EnumValue* shared = type->plain(index)) return static_cast<T*>(shared);
    Ref<T> made(new (static_cast<int>(sizeof...(A))) T());
    EnumValue* value = made.get();
    value->class_ = classOf<T>();
    value->type_ = type;
    value->index_ = index;
    Value* slot = value->arguments();
    ((new (slot++) Value(arguments), ++value->count_), ...);
    if constexpr (sizeof...(A) == 0) type->setPlain(index, value);
    return made;
  }

 private:
  friend class Enum;
  static void* operator new(size_t size, int arguments) {
    return Object::operator new(size + arguments * sizeof(Value));
  }
  Value* arguments() const { return reinterpret_cast<Value*>(const_cast<EnumValue*>(this) + 1); }
  Enum* type_ = nullptr;
  int index_ = 0;
  int count_ = 0;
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
  // A value of the wrong type becomes the enum's first constructor, just as it becomes 0 where a number is expected.
  static E from(const Value& value) {
    if (auto* object = objectAs<EnumValue>(value.object()))
      return object->type() == enumOf<E>() ? static_cast<E>(object->index()) : E{};
    return enumOf<E>() ? E{} : static_cast<E>(value.toInt());
  }
};
