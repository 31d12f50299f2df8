/*
 * Gives syntax tree objects their text form and field values, and converts anonymous structures to
 * records field by field.
 */
#include "vscript/Syntax.h"

#include "runtime/Reflect.h"
#include "vscript/ExprDef.h"

namespace vscript {

String SyntaxValue::toString() {
  // Keeps what follows the last dot. Without a dot lastIndexOf gives -1, so the substring starts
  // at 0 and the whole name stays.
  String type = this->type()->name();
  return type.substr(type.lastIndexOf(".") + 1) + "."_s + name();
}

Ref<Object> syntaxRecord(Object* object, Class* type) {
  if (object->getClass()->extends(type)) return object;
  auto* record = dynamic_cast<RecordObject*>(object);
  if (!record) return {};
  Value made = type->create(nullptr, 0);
  const Table& fields = record->table();
  for (int i = fields.next(-1); i >= 0; i = fields.next(i)) {
    String name = fields.entry(i).key.to<String>();
    // Fields that the class doesn't have are dropped silently, and members that the structure
    // lacks stay as create left them.
    if (type->member(name)) Reflect::setField(made, name, fields.entry(i).value);
  }
  return made.object();
}

void Expr::construct(const Ref<ExprDef>& e, int pmin, int pmax, const String& origin, int line) {
  this->e = e;
  this->pmin = pmin;
  this->pmax = pmax;
  this->origin = origin;
  this->line = line;
}

void AnonTypeField::construct(const String& name, const Ref<CType>& t, const Array<Ref<MetadataEntry>>& meta) {
  this->name = name;
  this->t = t;
  this->meta = meta;
}

}  // namespace vscript
