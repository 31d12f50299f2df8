// Dynamically typed value (tagged union), for anything a script can hold: null, bool, 32-bit integer, double, string or
// object, in 16 bytes.
//
// C++ types convert to a Value implicitly; to<T>() converts back by the scripts' rules: a number is truncated to an
// Int, any value becomes a String through its text form, and an object of the wrong class becomes null.
#pragma once

#include <concepts>
#include <cstdint>
#include <utility>

#include "runtime/Annotations.h"
#include "runtime/String.h"

class Object;
class Class;
template <class T>
class Ref;

// Conversion between a C++ type and Value. Convert.h lists the supported types.
template <class T>
struct Convert;

template <class T>
concept Bindable = requires(const T& value) { Convert<T>::to(value); };

// Removed means that there is no value, not even null: for deleted entries of tables, and for unset variables of
// scripts. Strings and objects are reference-counted.
enum class HIDDEN Tag : uint8_t { Null, Removed, Bool, Int, Float, String, Object };

class Value {
 public:
  Value() noexcept : tag_(Tag::Null) { data_.number = 0; }
  Value(std::nullptr_t) noexcept : Value() {}
  template <std::same_as<bool> B>  // a template, so that pointers don't convert to bool
  Value(B value) noexcept : tag_(Tag::Bool) {
    data_.all = value;
  }
  Value(int value) noexcept : tag_(Tag::Int) { data_.all = static_cast<uint32_t>(value); }
  Value(double value) noexcept : tag_(Tag::Float) { data_.number = value; }
  Value(const char* text) : Value(String(text)) {}
  Value(const String& text) noexcept : tag_(text.rep() ? Tag::String : Tag::Null) {
    data_.heap = text.rep();
    retain();
  }
  Value(Object* object) noexcept : tag_(object ? Tag::Object : Tag::Null) {
    data_.heap = object;
    retain();
  }
  template <class T>
    requires(!std::same_as<T, Value> && !std::same_as<T, bool> && Bindable<T>)
  Value(const T& value) : Value(Convert<T>::to(value)) {}
  Value(const Value& other) noexcept : data_(other.data_), tag_(other.tag_) { retain(); }
  Value(Value&& other) noexcept : data_(other.data_), tag_(other.tag_) { other.tag_ = Tag::Null; }
  ~Value() { release(); }
  Value& operator=(const Value& other) noexcept {
    other.retain();
    if (tag_ >= Tag::String) [[unlikely]] {
      Value old(data_, tag_);  // destroyed last, because its destructor may read this value
      data_ = other.data_;
      tag_ = other.tag_;
    } else {
      data_ = other.data_;
      tag_ = other.tag_;
    }
    return *this;
  }
  Value& operator=(Value&& other) noexcept {
    if (tag_ >= Tag::String) [[unlikely]] {
      std::swap(data_, other.data_);
      std::swap(tag_, other.tag_);
    } else {
      data_ = other.data_;
      tag_ = other.tag_;
      if (tag_ >= Tag::String) other.tag_ = Tag::Null;
    }
    return *this;
  }
  // Assignments that access as little memory as possible, because every calculation of a script ends with one.
  void set(double number) noexcept {
    if (tag_ >= Tag::String) [[unlikely]]
      *this = Value();
    data_.number = number;
    tag_ = Tag::Float;
  }
  void set(int number) noexcept {
    if (tag_ >= Tag::String) [[unlikely]]
      *this = Value();
    data_.all = static_cast<uint32_t>(number);
    tag_ = Tag::Int;
  }

  Tag tag() const noexcept { return tag_; }
  bool isNull() const noexcept { return tag_ == Tag::Null; }
  bool isRemoved() const noexcept { return tag_ == Tag::Removed; }
  explicit operator bool() const noexcept { return !isNull(); }
  bool isBool() const noexcept { return tag_ == Tag::Bool; }
  bool isInt() const noexcept { return tag_ == Tag::Int; }
  bool isFloat() const noexcept { return tag_ == Tag::Float; }
  bool isNumber() const noexcept { return tag_ == Tag::Int || tag_ == Tag::Float; }
  bool isString() const noexcept { return tag_ == Tag::String; }
  bool isObject() const noexcept { return tag_ == Tag::Object; }

  static Value removed() noexcept {
    Value gap;
    gap.tag_ = Tag::Removed;
    return gap;
  }

  // Unchecked reads: the caller must have checked the tag.
  bool rawBool() const noexcept { return data_.integer != 0; }
  int rawInt() const noexcept { return data_.integer; }
  double rawFloat() const noexcept { return data_.number; }
  StringRep* rawString() const noexcept { return static_cast<StringRep*>(data_.heap); }
  Object* rawObject() const noexcept { return static_cast<Object*>(data_.heap); }

  // Converting reads, for values of any type.
  int toInt() const noexcept;  // truncates and saturates; 0 for NaN and for values that aren't numbers
  double toFloat() const noexcept {
    return tag_ == Tag::Float ? data_.number : tag_ == Tag::Int ? data_.integer : otherToFloat();
  }
  bool toBool() const noexcept;  // true only for true and for numbers other than 0
  String toString() const;       // text form; "null" for null
  Object* object() const noexcept { return tag_ == Tag::Object ? rawObject() : nullptr; }
  template <class T>
  T to() const {
    return Convert<T>::from(*this);
  }

  // Equal as scripts see it: numbers by value, strings by text, enum values by constructor and
  // arguments, bound methods by object and method, other objects by identity.
  friend bool operator==(const Value& a, const Value& b) noexcept { return equal(a, b); }
  static bool equal(const Value& a, const Value& b) noexcept;

 private:
  union Data {
    uint64_t all;  // also written for an Int: copying 8 bytes is slow after a smaller write (no store forwarding)
    int32_t integer;
    double number;
    void* heap;
  };
  Value(Data data, Tag tag) noexcept : data_(data), tag_(tag) {}
  // Strings and objects have their reference count at the same offset.
  uint32_t& refs() const noexcept { return *reinterpret_cast<uint32_t*>(static_cast<char*>(data_.heap) + 8); }
  void retain() const noexcept {
    if (tag_ >= Tag::String) ++refs();
  }
  void release() noexcept {
    if (tag_ >= Tag::String && --refs() == 0) free();
  }
  void free() noexcept;
  double otherToFloat() const noexcept;

  friend class Table;
  Data data_;
  Tag tag_;
};
static_assert(sizeof(Value) == 16);
