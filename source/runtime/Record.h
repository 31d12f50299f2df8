// Anonymous structure, shared by reference: named fields in insertion order. A record that was read from a file keeps
// fields that the engine doesn't know. An absent field differs from a field that holds null.
//
//   Record options{{"ease", ease}, {"startDelay", 0.5}};
//   double delay = options.get<double>("startDelay");
#pragma once

#include "runtime/Convert.h"
#include "runtime/Table.h"

class RecordObject : public Object {
 public:
  RecordObject() : Object(Kind::Record) {}
  HIDDEN Table& table() { return table_; }
  HIDDEN const Table& table() const { return table_; }
  HIDDEN void trace(Tracer& tracer);
  String toString() override;

 private:
  Table table_;
};
template <>
struct KindOf<RecordObject> {
  static constexpr Kind kind = Kind::Record;
};

class Record {
 public:
  Record() noexcept = default;
  Record(std::nullptr_t) noexcept {}
  Record(std::initializer_list<std::pair<const char*, Value>> fields);
  explicit Record(Ref<RecordObject> object) noexcept : object_(std::move(object)) {}
  static Record make() { return Record(::make<RecordObject>()); }

  explicit operator bool() const noexcept { return static_cast<bool>(object_); }
  const Ref<RecordObject>& object() const noexcept { return object_; }
  friend bool operator==(const Record& a, const Record& b) noexcept { return a.object_.get() == b.object_.get(); }
  friend bool operator==(const Record& a, std::nullptr_t) noexcept { return !a.object_; }

  bool has(const String& name) const { return object_->table().find(name) >= 0; }
  const Value& operator[](const String& name) const;  // null if there is no such field
  template <class T>
  T get(const String& name) const {
    return (*this)[name].template to<T>();
  }
  // For optional fields: returns the fallback if the field is absent or null.
  template <class T>
  T get(const String& name, const T& fallback) const {
    const Value& value = (*this)[name];
    return value.isNull() ? fallback : value.template to<T>();
  }
  void set(const String& name, const Value& value);
  bool remove(const String& name);
  Array<String> fields() const;
  Record copy() const;  // shallow copy: both records share nested objects

 private:
  friend class Tracer;
  Ref<RecordObject> object_;
};

template <>
struct Convert<Record> {
  static Value to(const Record& record) { return static_cast<Object*>(record.object().get()); }
  static Record from(const Value& value) { return Record(Ref<RecordObject>(objectAs<RecordObject>(value.object()))); }
};
