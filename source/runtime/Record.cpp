/*
 * Record is a handle, and the fields are in the Table of the RecordObject that it points to. So a
 * change made through one handle shows in all handles to the same object, until copy makes a new
 * table.
 */
#include "runtime/Record.h"

#include "runtime/Array.h"
#include "runtime/Function.h"
#include "runtime/Heap.h"

Record::Record(std::initializer_list<std::pair<const char*, Value>> fields) : Record(make()) {
  for (const auto& [name, value] : fields) set(String::intern(name), value);
}

const Value& Record::operator[](const String& name) const {
  // Static, because the function returns a reference, which must stay valid after the call when
  // the field is absent.
  static const Value null;
  const Value* value = object_->table().get(name);
  return value ? *value : null;
}

void Record::set(const String& name, const Value& value) { object_->table().set(Value(name), value); }
bool Record::remove(const String& name) { return object_->table().remove(Value(name)); }

Array<String> Record::fields() const {
  auto names = Array<String>::make();
  const Table& table = object_->table();
  // next(-1) gives the first used entry, and a negative result ends the loop.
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
  // A function in the field "toString" replaces the usual text. If the field holds something else,
  // it is shown like other fields.
  if (const Value* text = table_.get("toString"_s))
    if (Function function = text->to<Function>()) return function().toString();
  return table_.toString('{', ": ", '}');
}

void RecordObject::trace(Tracer& tracer) {
  for (int i = table_.next(-1); i >= 0; i = table_.next(i)) tracer(table_.entry(i).value);
}
