/*
 * Remembers the values of chosen properties so that they can be set again later. The constructor
 * reads them through Reflect, and putBack() and release() write them, by different rules.
 */
#include "jivo/backend/utils/Kept.h"

#include "runtime/Reflect.h"

namespace jivo::backend::utils {
namespace {

// Lists and maps are changed where they are, so what is kept is a copy, and so is what comes back.
Value copyOf(const Value& value) {
  if (auto* list = objectAs<ArrayObject>(value.object())) return list->copy();
  if (auto* map = objectAs<MapObject>(value.object())) return map->copy();
  return value;
}

// The owner must be a class here. Keeps only static variables that have a setter and no leading
// underscore.
std::vector<String> variablesOf(const Value& owner) {
  Class* const type = owner.to<Ref<Class>>().get();
  std::vector<String> names = type->staticNames();
  std::erase_if(names, [&](const String& name) {
    const Member* member = type->staticMember(name);
    return !member->row || !member->row->set || member->isMethod() || name.view().starts_with('_');
  });
  return names;
}

}  // namespace

// A group without names stands for all variables that variablesOf() finds.
Kept::Kept(std::initializer_list<Group> groups) {
  for (const Group& group : groups)
    for (const String& name : group.names.empty() ? variablesOf(group.owner) : group.names)
      fields_.push_back({group.owner, name, copyOf(Reflect::getProperty(group.owner, name))});
}

void Kept::putBack() const {
  // Copies again, so that changes to the live list don't reach the kept one and putBack() can be
  // repeated.
  for (const Field& field : fields_) Reflect::setProperty(field.owner, field.name, copyOf(field.value));
}

void Kept::release() const {
  for (const Field& field : fields_) {
    const Value present = Reflect::getProperty(field.owner, field.name);
    // Properties that are now true or 1 keep that value. Others get the kept object itself, not a
    // copy.
    if (present != Value(true) && present != Value(1.0)) Reflect::setProperty(field.owner, field.name, field.value);
  }
}

Kept Kept::now() const {
  Kept present = *this;
  for (Field& field : present.fields_) field.value = copyOf(Reflect::getProperty(field.owner, field.name));
  return present;
}

}  // namespace jivo::backend::utils
