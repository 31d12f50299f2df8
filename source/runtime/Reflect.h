// Reflection: access to members by name, for any value (objects, classes, enums, records, strings). Scripts call these
// functions as Reflect; the interpreter and the data readers are based on them.
//
// Functions with "field" in their name use the stored value; functions with "property" in their name call the
// accessors, if there are any. Reading a missing member gives null. Writing a missing member throws, except in a
// record.
#pragma once

#include "runtime/runtime.h"

// Interface of objects that have more fields than their C++ class, such as instances of script classes. Reflect calls
// these methods for names that the C++ class doesn't have, so tweens and bars find the fields of script classes, too.
class FieldOwner {
 public:
  // Read and write an additional field. Both functions return false if there is no field with that name.
  virtual bool readOwn(const String& name, bool accessors, Value& value) = 0;
  virtual bool writeOwn(const String& name, bool accessors, const Value& value) = 0;

 protected:
  ~FieldOwner() = default;  // never deleted through this interface
};

class Reflect : public Object {
 public:
  static bool hasField(const Value& object, const String& name);
  static Value field(const Value& object, const String& name);
  static void setField(const Value& object, const String& name, const Value& value);
  static Value getProperty(const Value& object, const String& name);
  static void setProperty(const Value& object, const String& name, const Value& value);
  // Calls a function. If "function" is a String, calls the method of "object" with that name.
  static Value callMethod(const Value& object, const Value& function, const Array<Value>& arguments);
  HIDDEN static Value call(const Value& object, const Value& function, const Value* arguments, int count);
  // Calls a method by name, without creating a function value.
  HIDDEN static Value invoke(const Value& object, const String& method, const Value* arguments, int count);
  static Array<String> fields(const Value& object);  // field names of a record; otherwise, of the value's class
  static bool isFunction(const Value& value);
  static bool isObject(const Value& value);  // true for records, instances, classes, strings, arrays
  static bool isEnumValue(const Value& value);
  static int compare(const Value& a, const Value& b);
  static bool compareMethods(const Value& a, const Value& b);
  static bool deleteField(const Value& object, const String& name);
  static Value copy(const Value& object);
  static Value makeVarArgs(const Function& function);

  // Returns the class of an instance or a string; null for numbers, records, classes and functions.
  HIDDEN static Class* classOf(const Value& value);
  // Finds a member by name: a static member if the object is a class, else an instance member. Returns null if there is
  // none.
  HIDDEN static const Member* member(const Value& object, const String& name);
};
