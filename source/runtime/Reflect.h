// Members by name on any value: objects, classes, enums, records, strings. Scripts call these as
// Reflect; the interpreter and the data readers stand on them.
//
// "field" is the stored value, "property" runs the accessors when there are any. Reading something
// that isn't there gives null; writing it on an object of a class throws.
#pragma once

#include "runtime/runtime.h"

// Objects with fields of their own beside those of their class: what a script class declares. Reflect asks
// them for names that the class doesn't know, so tweens and bars find these too.
class FieldOwner {
 public:
  // False when there is no such field.
  virtual bool readOwn(const String& name, bool accessors, Value& value) = 0;
  virtual bool writeOwn(const String& name, bool accessors, const Value& value) = 0;

 protected:
  ~FieldOwner() = default;  // they are kept as objects
};

class Reflect : public Object {
 public:
  static bool hasField(const Value& object, const String& name);
  static Value field(const Value& object, const String& name);
  static void setField(const Value& object, const String& name, const Value& value);
  static Value getProperty(const Value& object, const String& name);
  static void setProperty(const Value& object, const String& name, const Value& value);
  // A String as function names a method of the object.
  static Value callMethod(const Value& object, const Value& function, const Array<Value>& arguments);
  HIDDEN static Value call(const Value& object, const Value& function, const Value* arguments, int count);
  // Calls a method by name without making a function value of it.
  HIDDEN static Value invoke(const Value& object, const String& method, const Value* arguments, int count);
  static Array<String> fields(const Value& object);  // of records: their own; else what the class lists
  static bool isFunction(const Value& value);
  static bool isObject(const Value& value);  // records, instances, classes, strings, arrays
  static bool isEnumValue(const Value& value);
  static int compare(const Value& a, const Value& b);
  static bool compareMethods(const Value& a, const Value& b);
  static bool deleteField(const Value& object, const String& name);
  static Value copy(const Value& object);
  static Value makeVarArgs(const Function& function);

  // The class of an instance, strings included; null for numbers, records, classes, functions.
  HIDDEN static Class* classOf(const Value& value);
  // The member a name stands for: of the instance, or the static one of a class value.
  HIDDEN static const Member* member(const Value& object, const String& name);
};
