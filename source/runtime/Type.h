// Type queries for scripts: classes, enums and kinds of values.
#pragma once

#include "runtime/runtime.h"

class ValueType : public EnumValue {
 public:
  static Ref<ValueType> TNull() { return value<ValueType>(0); }
  static Ref<ValueType> TInt() { return value<ValueType>(1); }
  static Ref<ValueType> TFloat() { return value<ValueType>(2); }
  static Ref<ValueType> TBool() { return value<ValueType>(3); }
  static Ref<ValueType> TObject() { return value<ValueType>(4); }  // a record or a class; instances are TClass
  static Ref<ValueType> TFunction() { return value<ValueType>(5); }
  static Ref<ValueType> TClass(const Ref<Class>& c) { return value<ValueType>(6, c); }
  static Ref<ValueType> TEnum(const Ref<Enum>& e) { return value<ValueType>(7, e); }
  static Ref<ValueType> TUnknown() { return value<ValueType>(8); }
};

class Type : public Object {
 public:
  static Ref<ValueType> typeof_(const Value& v);
  static Ref<Class> getClass(const Value& o);  // null for values that aren't instances: records, numbers, classes
  static Ref<Enum> getEnum(const Value& o);
  static Ref<Class> getSuperClass(const Ref<Class>& c);
  static String getClassName(const Ref<Class>& c) { return c->name(); }
  static String getEnumName(const Ref<Enum>& e) { return e->name(); }
  static Ref<Class> resolveClass(const String& name) { return Class::byName(name); }
  static Ref<Enum> resolveEnum(const String& name) { return Enum::byName(name); }
  static Value createInstance(const Ref<Class>& cl, const Array<Value>& args);  // null if "cl" is null
  // The next two functions throw if the enum has no such constructor, or if it takes a different number of arguments.
  static Value createEnum(const Ref<Enum>& e, const String& constr, const Array<Value>& params = {});
  static Value createEnumIndex(const Ref<Enum>& e, int index, const Array<Value>& params = {});
  static Array<String> getInstanceFields(const Ref<Class>& c);  // names of fields and methods, own and inherited
  static Array<String> getClassFields(const Ref<Class>& c);
  static Array<String> getEnumConstructs(const Ref<Enum>& e);
  static bool enumEq(const Value& a, const Value& b) { return a == b; }
  static String enumConstructor(const Ref<EnumValue>& e) { return e->name(); }
  static Array<Value> enumParameters(const Ref<EnumValue>& e);
  static int enumIndex(const Ref<EnumValue>& e) { return e->index(); }
};
