// Maps, shared by reference. MapObject stores the entries; scripts know this class as Map. Map<K, T> is a typed view of
// a MapObject for C++. All keys of a map are of the same kind (see Keys): the kind given to construct(), or else the
// kind of the first key. Keys keep their insertion order.
#pragma once

#include "runtime/Array.h"
#include "runtime/Convert.h"
#include "runtime/Enum.h"
#include "runtime/Table.h"

class SCRIPT_NAME("Map") MapObject : public Object {
 public:
  enum class Keys : uint8_t { String, Int, Enum, Object, Open };
  MapObject() : Object(Kind::Map) {}

  void construct(Keys keys = Keys::Open) { keys_ = keys; }
  HIDDEN Keys keyKind() const { return keys_ == Keys::Open ? Keys::String : keys_; }

  Value get(const Value& key) const;  // null if the map doesn't have the key
  void set(const Value& key, const Value& value);
  bool exists(const Value& key) const;
  bool remove(const Value& key);
  Ref<Iterator> keys();
  Ref<Iterator> iterator();
  Ref<Iterator> keyValueIterator();
  Ref<MapObject> copy() const;
  void clear() { table_.clear(); }
  String toString() override;

  HIDDEN Table& table() { return table_; }
  HIDDEN const Table& table() const { return table_; }
  HIDDEN int length() const { return table_.count(); }
  HIDDEN void trace(Tracer& tracer);

 private:
  Value convertKey(const Value& key) const;  // converted to this map's kind of keys; null if that fails
  int find(const Value& key) const {
    bool ready = (keys_ == Keys::String && key.isString()) || (keys_ == Keys::Int && key.isInt());
    return table_.find(ready ? key : convertKey(key));
  }
  Table table_;
  Keys keys_ = Keys::Open;
};
template <>
struct KindOf<MapObject> {
  static constexpr Kind kind = Kind::Map;
};

template <class K, class T>
class Map {
 public:
  Map() noexcept = default;
  Map(std::nullptr_t) noexcept {}
  Map(std::initializer_list<std::pair<K, T>> items) : Map(make()) {
    for (const auto& [key, value] : items) set(key, value);
  }
  explicit Map(Ref<MapObject> object) noexcept : object_(std::move(object)) {}
  static Map make() { return Map(::make<MapObject>(keyKind())); }

  explicit operator bool() const noexcept { return static_cast<bool>(object_); }
  const Ref<MapObject>& object() const noexcept { return object_; }
  friend bool operator==(const Map& a, const Map& b) noexcept { return a.object_.get() == b.object_.get(); }
  friend bool operator==(const Map& a, std::nullptr_t) noexcept { return !a.object_; }

  int length() const { return object_->length(); }
  T get(const K& key) const { return object_->get(Value(key)).template to<T>(); }
  T operator[](const K& key) const { return get(key); }
  void set(const K& key, const T& value) { object_->set(Value(key), Value(value)); }
  bool exists(const K& key) const { return object_->exists(Value(key)); }
  bool remove(const K& key) { return object_->remove(Value(key)); }
  void clear() { object_->clear(); }
  Map copy() const { return Map(object_->copy()); }

  // Iterator for range-based "for": for (auto [key, value] : map)
  class Walk {
   public:
    Walk(MapObject* map) : map_(map), at_(map->table().next(-1)) {}
    std::pair<K, T> operator*() const {
      auto& entry = map_->table().entry(at_);
      return {entry.key.template to<K>(), entry.value.template to<T>()};
    }
    Walk& operator++() {
      at_ = map_->table().next(at_);
      return *this;
    }
    bool operator!=(std::nullptr_t) const { return at_ >= 0; }

   private:
    Ref<MapObject> map_;
    int at_;
  };
  Walk begin() const { return Walk(object_.operator->()); }
  std::nullptr_t end() const { return nullptr; }

 private:
  friend class Tracer;
  static constexpr MapObject::Keys keyKind() {
    if constexpr (std::same_as<K, String>)
      return MapObject::Keys::String;
    else if constexpr (std::integral<K>)
      return MapObject::Keys::Int;
    else if constexpr (std::is_enum_v<K>)
      return MapObject::Keys::Enum;
    else
      return MapObject::Keys::Object;
  }
  Ref<MapObject> object_;
};

template <class K, class T>
struct Convert<Map<K, T>> {
  static Value to(const Map<K, T>& map) { return static_cast<Object*>(map.object().get()); }
  static Map<K, T> from(const Value& value) { return Map<K, T>(Ref<MapObject>(objectAs<MapObject>(value.object()))); }
};
