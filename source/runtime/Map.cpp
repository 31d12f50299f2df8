#include "runtime/Map.h"

#include "runtime/Function.h"

#include <string>

#include "runtime/Heap.h"
#include "runtime/MapWalk.h"
#include "runtime/Record.h"

namespace {

String textOf(const Table& table, char open, const char* between, char close) {
  static thread_local int depth = 0;
  if (depth > 20) return "..."_s;  // it may hold itself
  struct Deeper {
    Deeper() { ++depth; }
    ~Deeper() { --depth; }
  } deeper;
  std::string text(1, open);
  for (int i = table.next(-1); i >= 0; i = table.next(i)) {
    if (text.size() > 1) text += ", ";
    Table::Entry entry = table.entry(i);
    text += entry.key.toString().view();
    text += between;
    text += entry.value.toString().view();
  }
  return String(text + close);
}

}  // namespace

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

String MapObject::toString() {
  return textOf(table_, '[', " => ", ']');
}

void MapObject::trace(Tracer& tracer) {
  for (int i = table_.next(-1); i >= 0; i = table_.next(i)) {
    tracer(table_.entry(i).value);
    tracer(table_.entry(i).key);
  }
}

Record::Record(std::initializer_list<std::pair<const char*, Value>> fields) : Record(make()) {
  for (const auto& [name, value] : fields) set(String::intern(name), value);
}

const Value& Record::operator[](const String& name) const {
  static const Value null;
  const Value* value = object_->table().get(name);
  return value ? *value : null;
}

void Record::set(const String& name, const Value& value) { object_->table().set(Value(name), value); }
bool Record::remove(const String& name) { return object_->table().remove(Value(name)); }

Array<String> Record::fields() const {
  auto names = Array<String>::make();
  const Table& table = object_->table();
  for (int i = table.next(-1); i >= 0; i = table.next(i)) names.push(String(table.entry(i).key.rawString()));
  return names;
}

Record Record::copy() const {
  Record other = make();
  const Table& table = object_->table();
  for (int i = table.next(-1); i >= 0; i = table.next(i))
    other.object_->table().set(table.entry(i).key, table.entry(i).value);
  return other;
}

String RecordObject::toString() {
  if (const Value* text = table_.get("toString"_s))
    if (Function function = text->to<Function>()) return function().toString();
  return textOf(table_, '{', ": ", '}');
}

void RecordObject::trace(Tracer& tracer) {
  for (int i = table_.next(-1); i >= 0; i = table_.next(i)) tracer(table_.entry(i).value);
}
