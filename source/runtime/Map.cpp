/*
 * Keeps the keys of a table in one form. The first set() on an Open map picks that form through
 * kindOf(), and converted() brings later keys into it. Lookups treat a key that doesn't fit as
 * absent and log a hint, while set() throws.
 */
#include "runtime/Map.h"

#include "runtime/Advice.h"
#include "runtime/Heap.h"
#include "runtime/MapWalk.h"
#include "runtime/Record.h"

static MapObject::Keys kindOf(const Value& key) {
  using Keys = MapObject::Keys;
  if (key.isObject()) return objectAs<EnumValue>(key.object()) ? Keys::Enum : Keys::Object;
  // 3.0 counts as Int, but 2.5, NaN and Bools make a map with String keys.
  return key.isNumber() && key.toFloat() == key.toInt() ? Keys::Int : Keys::String;
}

// Converts a key to the map's kind of keys; null if that isn't possible.
static Value converted(const Value& key, MapObject::Keys keys) {
  using Keys = MapObject::Keys;
  switch (keys) {
    case Keys::String: return key.isString() || key.isNull() ? key : Value(key.toString());
    case Keys::Int: return key.isInt() ? key : key.isNumber() || key.isBool() ? Value(key.toInt()) : Value();
    // Enum and Object maps accept any object here. An Open map also ends up here, so looking up a
    // number or string in it gives null.
    default: return key.isObject() ? key : Value();
  }
}

static String misfit(const Value& key, MapObject::Keys keys) {
  if (key.isNull()) return "The key of a map can't be null"_s;
  const char* kind = keys == MapObject::Keys::Int    ? "numbers"
                     : keys == MapObject::Keys::Enum ? "enum values"
                                                     : "objects";
  return "The keys of this map are "_s + kind + ", not "_s + describe(key);
}

// Converts a key to the map's kind of keys. If that isn't possible, returns null, which is never a key of a map, and
// logs a hint: the script has probably mixed up two maps.
Value MapObject::convertKey(const Value& key) const {
  Value usable = converted(key, keys_);
  if (usable.isNull() && !key.isNull() && keys_ != Keys::Open) advise(misfit(key, keys_));
  return usable;
}

Value MapObject::get(const Value& key) const {
  int at = find(key);
  // A stored null looks the same as a missing key; only exists() tells them apart.
  return at < 0 ? Value() : table_.entry(at).value;
}

void MapObject::set(const Value& key, const Value& value) {
  // The kind must be settled before the conversion, which would turn a first key such as "a" into
  // null while the map is Open. After a first key of 3.0, the key "3" throws.
  if (keys_ == Keys::Open && !key.isNull()) keys_ = kindOf(key);
  const Value usable = converted(key, keys_);
  if (usable.isNull()) throwValue(misfit(key, keys_));
  table_.set(usable, value);
}

bool MapObject::exists(const Value& key) const { return find(key) >= 0; }
bool MapObject::remove(const Value& key) { return table_.remove(convertKey(key)); }
Ref<Iterator> MapObject::keys() { return ::make<MapWalk>(Ref(this), MapWalk::Give::Keys); }
Ref<Iterator> MapObject::iterator() { return ::make<MapWalk>(Ref(this), MapWalk::Give::Values); }
Ref<Iterator> MapObject::keyValueIterator() { return ::make<MapWalk>(Ref(this), MapWalk::Give::Pairs); }

Ref<MapObject> MapObject::copy() const {
  // Passing the kind on keeps the copy of an Open map Open. The entries' keys are already
  // converted, so they go straight into the new table.
  auto other = ::make<MapObject>(keys_);
  for (int i = table_.next(-1); i >= 0; i = table_.next(i))
    other->table_.set(table_.entry(i).key, table_.entry(i).value);
  return other;
}

String MapObject::toString() { return table_.toString('[', " => ", ']'); }

void MapObject::trace(Tracer& tracer) {
  for (int i = table_.next(-1); i >= 0; i = table_.next(i)) {
    tracer(table_.entry(i).value);
    tracer(table_.entry(i).key);
  }
}
