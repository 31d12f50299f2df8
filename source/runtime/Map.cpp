#include "runtime/Map.h"

#include "runtime/Heap.h"
#include "runtime/MapWalk.h"
#include "runtime/Record.h"

static MapObject::Keys kindOf(const Value& key) {
  using Keys = MapObject::Keys;
  if (key.isObject()) return objectAs<EnumValue>(key.object()) ? Keys::Enum : Keys::Object;
  return key.isNumber() && key.toFloat() == key.toInt() ? Keys::Int : Keys::String;
}

Value MapObject::normal(const Value& key) const {
  switch (keys_) {
    case Keys::String: return key.isString() || key.isNull() ? key : Value(key.toString());
    case Keys::Int: return key.isInt() ? key : key.isNumber() || key.isBool() ? Value(key.toInt()) : Value();
    default: return key.isObject() ? key : Value();
  }
}

Value MapObject::get(const Value& key) const {
  int at = find(key);
  return at < 0 ? Value() : table_.entry(at).value;
}

void MapObject::set(const Value& key, const Value& value) {
  if (keys_ == Keys::Open && !key.isNull()) keys_ = kindOf(key);
  Value usable = normal(key);
  if (usable.isNull()) throwError("Null Object Reference");
  table_.set(usable, value);
}

bool MapObject::exists(const Value& key) const { return find(key) >= 0; }
bool MapObject::remove(const Value& key) { return table_.remove(normal(key)); }
Ref<Iterator> MapObject::keys() { return ::make<MapWalk>(Ref(this), MapWalk::Give::Keys); }
Ref<Iterator> MapObject::iterator() { return ::make<MapWalk>(Ref(this), MapWalk::Give::Values); }
Ref<Iterator> MapObject::keyValueIterator() { return ::make<MapWalk>(Ref(this), MapWalk::Give::Pairs); }

Ref<MapObject> MapObject::copy() const {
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
