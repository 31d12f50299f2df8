// Arrays are shared by reference. ArrayObject stores the items; scripts know this class as Array. Array<T> is a typed
// view of an ArrayObject for C++. It converts items on access, so scripts may assign their own arrays to typed fields.
//
//   Array<int> numbers{1, 2, 3};   Array<Ref<Note>> notes = Array<Ref<Note>>::make();
//
// An Array<T> that was never assigned is null, like any reference.
#pragma once

#include <algorithm>
#include <initializer_list>

#include "runtime/Convert.h"
#include "runtime/Object.h"

class Function;
class Iterator;
class Tracer;

class SCRIPT_NAME("Array") ArrayObject : public Object {
 public:
  ArrayObject() : Object(Kind::Array) {}
  static constexpr int kMaxLength = 1 << 27;  // 2 GiB of values: only a faulty script needs more

  void construct() {}
  int get_length() const { return count_; }

  int push(const Value& value);
  Value pop();    // null when empty
  Value shift();  // null when empty
  void unshift(const Value& value);
  void insert(int position, const Value& value);  // a negative position counts from the end; clamped to the array
  bool remove(const Value& value);                // removes the first equal item; false if there is none
  int indexOf(const Value& value, int from = 0) const;
  int lastIndexOf(const Value& value, Null<int> from = {}) const;
  bool contains(const Value& value) const { return indexOf(value) >= 0; }
  Ref<ArrayObject> concat(const Ref<ArrayObject>& other) const;
  String join(const String& separator) const;
  Ref<ArrayObject> copy() const;
  Ref<ArrayObject> slice(int position, Null<int> end = {}) const;
  Ref<ArrayObject> splice(int position, int length);  // removes the items and returns them
  void sort(const Function& compare);                 // stable; compare returns a negative number, 0 or a positive one
  void reverse();
  Ref<ArrayObject> map(const Function& function) const;
  Ref<ArrayObject> filter(const Function& function) const;
  void resize(int length);  // new items are null
  Ref<Iterator> iterator();
  Ref<Iterator> keyValueIterator();
  String toString() override;

  // Access for C++, without type conversion. Reading outside the array gives null; writing past its end fills the gap
  // with nulls.
  HIDDEN const Value& at(int index) const {
    return static_cast<unsigned>(index) < static_cast<unsigned>(count_) ? items_[index] : null_;
  }
  HIDDEN void set(int index, const Value& value) {
    if (static_cast<unsigned>(index) < static_cast<unsigned>(count_))
      items_[index] = value;
    else
      setOutside(index, value);
  }
  HIDDEN Value* data() { return items_; }
  HIDDEN int length() const { return count_; }
  HIDDEN void reserve(int capacity);
  HIDDEN void removeAt(int index);
  HIDDEN void clear() { resize(0); }
  HIDDEN void trace(Tracer& tracer);

 protected:
  ~ArrayObject() override;

 private:
  void setOutside(int index, const Value& value);
  static const Value null_;
  Value* items_ = nullptr;
  int count_ = 0;
  int capacity_ = 0;
};
template <>
struct KindOf<ArrayObject> {
  static constexpr Kind kind = Kind::Array;
};

template <class T>
class Array {
 public:
  using Item = T;
  Array() noexcept = default;
  Array(std::nullptr_t) noexcept {}
  Array(std::initializer_list<T> items) : object_(::make<ArrayObject>()) {
    object_->reserve(static_cast<int>(items.size()));
    for (const T& item : items) object_->push(Value(item));
  }
  // Typed view of an existing array. Its items may have other types, because the view converts them on access.
  explicit Array(Ref<ArrayObject> object) noexcept : object_(std::move(object)) {}
  template <class U>
  Array<U> as() const {
    return Array<U>(object_);
  }
  static Array make() { return Array(::make<ArrayObject>()); }

  explicit operator bool() const noexcept { return static_cast<bool>(object_); }
  const Ref<ArrayObject>& object() const noexcept { return object_; }
  friend bool operator==(const Array& a, const Array& b) noexcept { return a.object_.get() == b.object_.get(); }
  friend bool operator==(const Array& a, std::nullptr_t) noexcept { return !a.object_; }

  int length() const { return object_->length(); }
  bool isEmpty() const { return length() == 0; }
  T operator[](int index) const { return object_->at(index).template to<T>(); }
  void set(int index, const T& item) { object_->set(index, Value(item)); }
  T first() const { return (*this)[0]; }
  T last() const { return (*this)[length() - 1]; }
  int push(const T& item) { return object_->push(Value(item)); }
  T pop() { return object_->pop().template to<T>(); }
  T shift() { return object_->shift().template to<T>(); }
  void unshift(const T& item) { object_->unshift(Value(item)); }
  void insert(int position, const T& item) { object_->insert(position, Value(item)); }
  bool remove(const T& item) { return object_->remove(Value(item)); }
  void removeAt(int index) { object_->removeAt(index); }
  int indexOf(const T& item, int from = 0) const { return object_->indexOf(Value(item), from); }
  bool contains(const T& item) const { return indexOf(item) >= 0; }
  String join(const String& separator) const { return object_->join(separator); }
  Array copy() const { return Array(object_->copy()); }
  Array concat(const Array& other) const { return Array(object_->concat(other.object_)); }
  Array slice(int position, Null<int> end = {}) const { return Array(object_->slice(position, end)); }
  Array splice(int position, int length) { return Array(object_->splice(position, length)); }
  void resize(int length) { object_->resize(length); }
  void reserve(int capacity) { object_->reserve(capacity); }
  void clear() { object_->clear(); }
  void reverse() { object_->reverse(); }
  // Stable sort. less(a, b) returns true if a belongs before b, as for std::sort.
  template <class Less>
  void sort(Less less) {
    std::stable_sort(object_->data(), object_->data() + length(),
                     [&](const Value& a, const Value& b) { return less(a.template to<T>(), b.template to<T>()); });
  }

  // Iterator for range-based "for". Checks the length at each step, because the loop may change the array.
  class Walk {
   public:
    Walk(ArrayObject* array, int index) : array_(array), index_(index) {}
    T operator*() const { return array_->at(index_).template to<T>(); }
    Walk& operator++() {
      ++index_;
      return *this;
    }
    bool operator!=(std::nullptr_t) const { return index_ < array_->length(); }

   private:
    Ref<ArrayObject> array_;
    int index_;
  };
  Walk begin() const { return Walk(object_.operator->(), 0); }
  std::nullptr_t end() const { return nullptr; }

 private:
  friend class Tracer;
  Ref<ArrayObject> object_;
};

template <class T>
struct Convert<Array<T>> {
  static Value to(const Array<T>& array) { return static_cast<Object*>(array.object().get()); }
  static Array<T> from(const Value& value) { return Array<T>(Ref<ArrayObject>(objectAs<ArrayObject>(value.object()))); }
};

// Iterator for "for" loops of scripts. Such loops also accept a script's own objects, if these have the methods hasNext
// and next.
class Iterator : public Object {
 public:
  virtual bool hasNext() = 0;
  virtual Value next() = 0;
};
