/*
 * Finds fields and methods by name while the program runs. A record answers from its table alone,
 * other objects from the members of their class and then, if they are a FieldOwner, from their own
 * fields. Reads share one function and so do writes, with a flag that tells whether accessors run:
 * field and setField pass false, getProperty and setProperty true. Calls by name go through
 * invoke, calls of a function value through call, and each passes on to the other where needed.
 */
#include "runtime/Reflect.h"

Class* Reflect::classOf(const Value& value) {
  // Looked up at the first call only, then kept.
  static Class* string = Class::byName("String"_s);
  if (value.isString()) return string;
  Object* object = value.object();
  if (!object) return nullptr;
  Kind kind = object->kind();
  // Depends on the order of Kind: those after Map have no class here. Where a new kind is placed
  // in the enum decides what this returns for it.
  return kind <= Kind::Map ? object->getClass() : nullptr;
}

const Member* Reflect::member(const Value& object, const String& name) {
  if (object.isObject()) {
    // A value that is itself a class is asked for its static members, an instance for the members
    // of its class.
    if (auto* type = objectAs<Class>(object.rawObject())) return type->staticMember(name);
    Class* type = object.rawObject()->getClass();
    return type ? type->member(name) : nullptr;
  }
  Class* type = classOf(object);
  return type ? type->member(name) : nullptr;
}

static RecordObject* recordOf(const Value& value) { return objectAs<RecordObject>(value.object()); }

static Value enumField(const Value& object, const String& name) {
  auto* type = objectAs<Enum>(object.object());
  return type ? type->constructor(type->indexOf(name)) : Value();
}

bool Reflect::hasField(const Value& object, const String& name) {
  if (RecordObject* record = recordOf(object)) return record->table().find(name) >= 0;
  if (auto* type = objectAs<Enum>(object.object())) return type->indexOf(name) >= 0;
  if (member(object, name)) return true;
  auto* owner = dynamic_cast<FieldOwner*>(object.object());
  Value value;
  // Reads without accessors, just to learn whether the field exists. For a null object the cast
  // gives null, so the result is false.
  return owner && owner->readOwn(name, false, value);
}

static Value read(const Value& object, const String& name, bool accessors) {
  if (RecordObject* record = recordOf(object)) {
    const Value* value = record->table().get(name);
    return value ? *value : Value();
  }
  // Class members come before an object's own fields, so an own field of the same name is never
  // reached. Constructors of an enum come last.
  if (const Member* found = Reflect::member(object, name)) return accessors ? found->get(object) : found->read(object);
  auto* owner = dynamic_cast<FieldOwner*>(object.object());
  Value value;
  return owner && owner->readOwn(name, accessors, value) ? value : enumField(object, name);
}
Value Reflect::field(const Value& object, const String& name) { return read(object, name, false); }
Value Reflect::getProperty(const Value& object, const String& name) { return read(object, name, true); }

static void write(const Value& object, const String& name, const Value& value, bool accessors) {
  if (object.isNull()) throwNullReference();
  if (RecordObject* record = recordOf(object)) {
    record->table().set(Value(name), value);
    return;
  }
  const Member* found = Reflect::member(object, name);
  // A record accepts new names, but here the name has to exist already: as a member, or as a field
  // that the owner agrees to write. Otherwise the call throws.
  if (!found) {
    auto* owner = dynamic_cast<FieldOwner*>(object.object());
    if (owner && owner->writeOwn(name, accessors, value)) return;
    throwValue("Invalid field:"_s + name);
  }
  if (accessors)
    found->set(object, value);
  else
    found->write(object, value);
}
void Reflect::setField(const Value& object, const String& name, const Value& value) {
  write(object, name, value, false);
}
void Reflect::setProperty(const Value& object, const String& name, const Value& value) {
  write(object, name, value, true);
}

Value Reflect::callMethod(const Value& object, const Value& function, const Array<Value>& arguments) {
  if (!arguments) return call(object, function, nullptr, 0);
  // The callee gets a plain pointer into the array, so this handle keeps the array alive if the
  // callee drops other references to it.
  Array<Value> held = arguments;
  return call(object, function, held.object()->data(), held.length());
}

Value Reflect::call(const Value& object, const Value& function, const Value* arguments, int count) {
  if (function.isString()) {
    if (object.isNull()) throwError("Invalid object");
    return invoke(object, String(function.rawString()), arguments, count);
  }
  auto* callable = objectAs<FunctionObject>(function.object());
  if (!callable) throwError("Null Function Pointer");
  // Keeps the function alive while it runs, even if it clears the field or variable that held it.
  Ref<FunctionObject> held(callable);
  return held->call(arguments, count);
}

Value Reflect::invoke(const Value& object, const String& method, const Value* arguments, int count) {
  // Records skip this, since their methods are functions stored in fields. A member with a getter
  // is skipped too: the getter has to run first, and what it returns is called below.
  if (!recordOf(object))
    if (const Member* found = member(object, method); found && found->isMethod() && !found->getter)
      return found->call(object, arguments, count);
  // The conversion to Function means that call doesn't get a string and can't come back here with
  // the same name. A null function makes it throw.
  return call(object, getProperty(object, method).to<Function>(), arguments, count);
}

Array<String> Reflect::fields(const Value& object) {
  if (RecordObject* record = recordOf(object)) return Record(Ref<RecordObject>(record)).fields();
  auto names = Array<String>::make();
  // A class lists all its static names, while an instance leaves out its methods.
  if (auto* type = objectAs<Class>(object.object())) {
    for (const String& name : type->staticNames()) names.push(name);
  } else if (Class* type = classOf(object)) {
    for (const String& name : type->memberNames())
      if (!type->member(name)->isMethod()) names.push(name);
  }
  return names;
}

bool Reflect::isFunction(const Value& value) { return objectAs<FunctionObject>(value.object()); }
bool Reflect::isEnumValue(const Value& value) { return objectAs<EnumValue>(value.object()); }
bool Reflect::isObject(const Value& value) {
  return value.isString() || (value.isObject() && !isFunction(value) && !isEnumValue(value));
}

int Reflect::compare(const Value& a, const Value& b) {
  if (a == b) return 0;
  if (a.isString() && b.isString()) return String::compare(String(a.rawString()), String(b.rawString()));
  // Unequal values that aren't both strings are compared as numbers: 3 and 5 give -1, 5 and 3 give
  // 1. Comparisons with NaN are false, so they end in 1.
  return a.toFloat() < b.toFloat() ? -1 : 1;
}

// The checks make equal values that aren't functions, such as 1 and 1, give false.
bool Reflect::compareMethods(const Value& a, const Value& b) { return isFunction(a) && isFunction(b) && a == b; }

// Only fields of records can go; for other values the result is false and nothing changes.
bool Reflect::deleteField(const Value& object, const String& name) {
  RecordObject* record = recordOf(object);
  return record && record->table().remove(Value(name));
}

Value Reflect::copy(const Value& object) {
  RecordObject* record = recordOf(object);
  // Anything but a record comes back as it is, so changing such a "copy" changes the original
  // object.
  return record ? Value(Record(Ref<RecordObject>(record)).copy()) : object;
}

Value Reflect::makeVarArgs(const Function& function) { return variadic(function); }
