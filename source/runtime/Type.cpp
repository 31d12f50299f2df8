/*
 * Finds the type of a value at run time, and creates instances and enum values from a given class
 * or enum. The type query starts with the tag, which settles null, booleans and numbers, and then
 * tests the value for a function, an enum value and a class instance, in that order. The creating
 * functions turn a script array into a plain pointer and count for create().
 */
#include "runtime/Type.h"

#include "runtime/Reflect.h"

namespace {

// Borrows the array's storage without holding a reference, so the array must outlive this and
// mustn't grow meanwhile. A null array means no arguments.
struct Arguments {
  const Value* data = nullptr;
  int count = 0;
  explicit Arguments(const Array<Value>& all) {
    if (!all) return;
    data = all.object()->data();
    count = all.length();
  }
};

template <class Names>
Array<String> arrayOf(const Names& names) {
  auto all = Array<String>::make();
  for (const String& name : names) all.push(name);
  return all;
}

}  // namespace

Ref<ValueType> Type::typeof_(const Value& v) {
  switch (v.tag()) {
    case Tag::Null: return ValueType::TNull();
    case Tag::Bool: return ValueType::TBool();
    case Tag::Int: return ValueType::TInt();
    case Tag::Float: return ValueType::TFloat();
    default: break;
  }
  if (Reflect::isFunction(v)) return ValueType::TFunction();
  if (Ref<Enum> type = getEnum(v)) return ValueType::TEnum(type);
  if (Ref<Class> type = getClass(v)) return ValueType::TClass(type);
  return ValueType::TObject();
}

Ref<Class> Type::getClass(const Value& o) { return Reflect::classOf(o); }

Ref<Enum> Type::getEnum(const Value& o) {
  // object() is null for numbers and strings, so these come out as null, not as an error.
  auto* value = objectAs<EnumValue>(o.object());
  return value ? value->type() : nullptr;
}

Ref<Class> Type::getSuperClass(const Ref<Class>& c) { return c->base(); }

Value Type::createInstance(const Ref<Class>& cl, const Array<Value>& args) {
  Arguments given(args);
  return cl ? cl->create(given.data, given.count) : Value();
}

Value Type::createEnum(const Ref<Enum>& e, const String& constr, const Array<Value>& params) {
  Arguments given(params);
  return e->create(constr, given.data, given.count);
}

Value Type::createEnumIndex(const Ref<Enum>& e, int index, const Array<Value>& params) {
  Arguments given(params);
  return e->create(index, given.data, given.count);
}

Array<String> Type::getInstanceFields(const Ref<Class>& c) { return arrayOf(c->memberNames()); }
Array<String> Type::getClassFields(const Ref<Class>& c) { return arrayOf(c->staticNames()); }

Array<String> Type::getEnumConstructs(const Ref<Enum>& e) {
  auto names = Array<String>::make();
  for (int i = 0; i < e->count(); ++i) names.push(e->constructorName(i));
  return names;
}

Array<Value> Type::enumParameters(const Ref<EnumValue>& e) {
  // A new array, so that changing it leaves the enum value as it was.
  auto all = Array<Value>::make();
  for (int i = 0; i < e->count(); ++i) all.push((*e)[i]);
  return all;
}
