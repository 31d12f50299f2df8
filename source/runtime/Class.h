// Reflection: the name, base and members of each class at run time.
//
// The descriptors are generated: tools/bindings reads the headers and writes a MemberRow for each public field and
// method. A class builds its dictionary of members when a member is first looked up. Class is itself a script value:
// "FlxG" in a script is the Class of FlxG.
#pragma once

#include <vector>

#include "runtime/Object.h"
#include "runtime/Table.h"

class Function;
class Tracer;

struct EnumRow;

struct MemberRow {
  // kUnlisted: the member is found by name, but isn't in the class's list of names.
  // kSuper: calls the base class's method instead of the script's override.
  enum : uint8_t { kMethod = 1, kStatic = 2, kConstant = 4, kUnlisted = 8, kSuper = 16 };
  const char* name;
  uint8_t flags;
  uint8_t arity;         // number of parameters of a method
  uint8_t defaultCount;  // number of the method's last parameters that have defaults
  uint32_t offset;       // of an instance field, in bytes from the start of the object
  const void* address;   // of a static field; null for an instance field
  Value (*get)(const void* field);
  void (*set)(void* field, const Value& value);
  Value (*call)(const Value& self, const Value* arguments);  // takes exactly "arity" arguments
  const Value* (*defaults)();

  void* field(const Value& self) const {
    return address ? const_cast<void*>(address) : reinterpret_cast<char*>(self.rawObject()) + offset;
  }
};

struct ClassRow {
  const char* name;            // fully qualified, with dots
  const std::type_info* type;  // null for types with only static members
  Class** slot;                // address of ClassSlot<T>::slot, which classOf<T>() reads
  Class** base;                // slot of the base class; null if there is none
  Class** const* interfaces;   // slots of the interfaces, null-terminated; null if there are none
  const MemberRow* members;
  int memberCount;
  Object* (*allocate)();                          // null for abstract classes and types with only static members
  const MemberRow* constructor;                   // row of the method "construct"; null if there is none
  void (*trace)(Object* object, Tracer& tracer);  // reports references in own (not inherited) fields; null if none
};

// A field, method or property of a class, with the functions that read, write and call it.
class Member {
 public:
  String name;
  Class* owner = nullptr;
  const MemberRow* row = nullptr;     // the field or method; null for a property without storage
  const MemberRow* getter = nullptr;  // accessor get_name; null if there is none
  const MemberRow* setter = nullptr;  // accessor set_name; null if there is none

  bool isMethod() const { return row && (row->flags & MemberRow::kMethod); }
  // Read or write through the accessors (get_name, set_name), if there are any.
  Value get(const Value& self) const;
  void set(const Value& self, const Value& value) const;
  // Read or write the stored value, without the accessors. If the property stores nothing, read() calls the getter and
  // write() throws.
  Value read(const Value& self) const;
  void write(const Value& self, const Value& value) const;
  // Calls the method. Surplus arguments are dropped. Missing arguments, and null, become the parameter's default value
  // if it has one.
  Value call(const Value& self, const Value* arguments, int count) const { return call(*row, self, arguments, count); }
  static Value call(const MemberRow& row, const Value& self, const Value* arguments, int count);

  // Name of the method that a script is calling on "super"; otherwise null. While it is set, the object runs the native
  // method, not the script's override. The object clears this name when it looks for the override, so that nested calls
  // run the override again.
  static inline const char* superMethod = nullptr;
};

class Class : public Object {
 public:
  static Class* byName(const String& name);  // null when there is none
  HIDDEN static std::vector<Class*> withStaticVariables();
  // Called by generated code at program start. The classes are created from these tables when a class is first
  // requested.
  HIDDEN static void define(const ClassRow* rows, int count, const EnumRow* enums, int enumCount);
  HIDDEN static void linkAll();

  HIDDEN const String& name() const { return name_; }  // fully qualified, with dots
  HIDDEN Class* base() const { return base_; }
  HIDDEN bool extends(const Class* other) const noexcept {
    return this == other || (other && other->depth_ < depth_ && ancestors_[other->depth_] == other);
  }
  HIDDEN bool implements(const Class* other) const;  // true for this class, its bases and its interfaces

  // Returns an instance member, own or inherited; null if there is none.
  HIDDEN const Member* member(const String& name);
  HIDDEN const Member* staticMember(const String& name);
  // Names of all members in order of declaration: first the own members, then the inherited ones.
  HIDDEN const std::vector<String>& memberNames();
  HIDDEN std::vector<String> staticNames();

  // Does what "new" does in scripts. Missing arguments take their defaults. Throws if the class can't be instantiated.
  HIDDEN Value create(const Value* arguments, int count);

  String toString() override { return name_; }

 protected:
  Class();
  ~Class() override;

 private:
  friend class Heap;
  friend class Member;
  friend Class* classOfType(const std::type_info& type) noexcept;
  struct Members;
  Members& members();
  void link(const ClassRow* row);

  const ClassRow* row_ = nullptr;
  String name_;
  Class* base_ = nullptr;
  int depth_ = -1;
  std::vector<Class*> ancestors_;
  std::vector<void (*)(Object*, Tracer&)> traces_;
  Members* members_ = nullptr;
};
template <>
struct KindOf<Class> {
  static constexpr Kind kind = Kind::Class;
};

// The function value that a script gets when it reads a method without calling it.
Value boundMethod(const Value& self, const Member* member);
