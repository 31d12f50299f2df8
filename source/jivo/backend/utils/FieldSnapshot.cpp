/*
 * Records the values of chosen fields and writes them back later. Each entry keeps the value
 * itself and, for arrays, maps and signals, a copy of the content, because a script can change
 * such an object without assigning the field. restore() uses both parts, whereas release() only
 * assigns values.
 */
#include "jivo/backend/utils/FieldSnapshot.h"

#include "flixel/util/FlxTypedSignal.h"
#include "runtime/Reflect.h"

namespace jivo::backend::utils {
namespace {

using flixel::util::FlxTypedSignal;

// The owner must be a class here, so a group for any other object has to list its names.
std::vector<String> variablesOf(const Value& owner) {
  Class* const type = owner.to<Ref<Class>>().get();
  std::vector<String> names = type->staticNames();
  std::erase_if(names, [&](const String& name) {
    const Member* member = type->staticMember(name);
    return !member->row || member->isMethod() || name.view().starts_with('_');
  });
  return names;
}

// Null for other kinds of values, where the value alone is enough.
Value contentOf(const Value& value) {
  if (auto* list = objectAs<ArrayObject>(value.object())) return list->copy();
  if (auto* map = objectAs<MapObject>(value.object())) return map->copy();
  if (auto* signal = objectAs<FlxTypedSignal>(value.object())) return signal->permanentListeners();
  return {};
}

// Changes the object in place, so other holders of the same array or map see the old content
// again.
void refill(const Value& value, const Value& content) {
  if (auto* list = objectAs<ArrayObject>(value.object())) {
    list->clear();
    for (const Value& item : Array<Value>(content.to<Ref<ArrayObject>>())) list->push(item);
  } else if (auto* map = objectAs<MapObject>(value.object())) {
    map->clear();
    for (const auto& [key, item] : Map<Value, Value>(content.to<Ref<MapObject>>())) map->set(key, item);
  } else if (auto* signal = objectAs<FlxTypedSignal>(value.object())) {
    // add() ignores listeners that the signal still has.
    for (const Function& listener : content.to<Array<Function>>()) signal->add(listener);
  }
}

}  // namespace

void FieldSnapshot::Field::read() {
  value = Reflect::getProperty(owner, name);
  content = contentOf(value);
}

FieldSnapshot::FieldSnapshot(std::initializer_list<Group> groups) {
  for (const Group& group : groups) add(group);
}

void FieldSnapshot::add(const Group& group) {
  for (const String& name : group.names.empty() ? variablesOf(group.owner) : group.names) {
    fields_.push_back({group.owner, name, {}, {}});
    fields_.back().read();
  }
}

void FieldSnapshot::restore() const {
  for (const Field& field : fields_) {
    // Refills the recorded object, then assigns it, which also covers a field that a script has
    // pointed to another object.
    refill(field.value, field.content);
    Reflect::setProperty(field.owner, field.name, field.value);
  }
}

void FieldSnapshot::release() const {
  for (const Field& field : fields_) {
    const Value present = Reflect::getProperty(field.owner, field.name);
    // If timeScale was 1 and is now 0.5, it becomes 1 again. If it was 0.5 and is now 1, it stays
    // 1.
    if (present != Value(true) && present != Value(1.0)) Reflect::setProperty(field.owner, field.name, field.value);
  }
}

// The copy takes over owners and names and reads anew; this snapshot keeps its values.
FieldSnapshot FieldSnapshot::recapture() const {
  FieldSnapshot present = *this;
  for (Field& field : present.fields_) field.read();
  return present;
}

}  // namespace jivo::backend::utils
