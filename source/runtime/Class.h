// What is known about a class while the program runs: its name, base and members by name.
//
// Nobody writes descriptors. tools/bindings reads the headers and emits a MemberRow per public
// field and method; the tables cost nothing until somebody asks for a name, then the class builds
// its dictionary once. Class is itself a script value: "FlxG" in a script is the Class of FlxG.
#pragma once

#include <vector>

#include "runtime/Object.h"
#include "runtime/Table.h"

class Function;
class Tracer;

struct EnumRow;

struct MemberRow {
  // Unlisted: found by name, but not among the names of the class.
  // Super: calls a method of the base, past the script that has taken its place.
  enum : uint8_t { kMethod = 1, kStatic = 2, kConstant = 4, kUnlisted = 8, kSuper = 16 };
  const char* name;
  uint8_t flags;
  uint8_t arity;         // of a method
  uint8_t defaultCount;  // how many of its last parameters have defaults
  uint32_t offset;       // of a field, from the start of its object
  const void* address;   // of a static field
  Value (*get)(const void* field);
  void (*set)(void* field, const Value& value);
  Value (*call)(const Value& self, const Value* arguments);  // exactly "arity" of them
  const Value* (*defaults)();

  void* field(const Value& self) const {
    return address ? const_cast<void*>(address) : reinterpret_cast<char*>(self.rawObject()) + offset;
  }
};

struct ClassRow {
  const char* name;            // dotted
  const std::type_info* type;  // null for types that are only statics
  Class** slot;                // ClassSlot<T>::slot
  Class** base;                // null for none
  Class** const* interfaces;   // ends with null; may be null itself
  const MemberRow* members;
  int memberCount;
  Object* (*allocate)();                          // null: abstract, or only statics
  const MemberRow* constructor;                   // row of "construct", may be null
  void (*trace)(Object* object, Tracer& tracer);  // own fields only, null when none holds references
};

// One name of a class, with what a read, a write and a call of it run.
class Member {
 public:
  String name;
  Class* owner = nullptr;
  const MemberRow* row = nullptr;     // the field or method; null for a property without storage
  const MemberRow* getter = nullptr;  // get_name
  const MemberRow* setter = nullptr;  // set_name

  bool isMethod() const { return row && (row->flags & MemberRow::kMethod); }
  // With accessors.
  Value get(const Value& self) const;
  void set(const Value& self, const Value& value) const;
  // Without, where there is storage.
  Value read(const Value& self) const;
  void write(const Value& self, const Value& value) const;
  // Surplus arguments are dropped; missing ones, and null where the parameter has a default, take
  // the default.
  Value call(const Value& self, const Value* arguments, int count) const { return call(*row, self, arguments, count); }
  static Value call(const MemberRow& row, const Value& self, const Value* arguments, int count);

  // While a script calls a method on "super": its name, until the method is reached. The call itself is the same as any
  // other, and the object lets its script out this once.
  static inline const char* inBase = nullptr;
};

class Class : public Object {
 public:
  static Class* byName(const String& name);           // null when there is none
  HIDDEN static std::vector<Class*> withVariables();  // static ones
  // Generated code adds its tables while the program starts; they become classes when the first
  // one is asked for.
  HIDDEN static void define(const ClassRow* rows, int count, const EnumRow* enums, int enumCount);
  HIDDEN static void linkAll();

  HIDDEN const String& name() const { return name_; }  // full dotted name
  HIDDEN Class* base() const { return base_; }
  HIDDEN bool extends(const Class* other) const noexcept {
    return this == other || (other && other->depth_ < depth_ && ancestors_[other->depth_] == other);
  }
  HIDDEN bool implements(const Class* other) const;  // bases and interfaces

  // Instance members, own and inherited; null when there is none.
  HIDDEN const Member* member(const String& name);
  HIDDEN const Member* staticMember(const String& name);
  // In order of declaration, then the base's.
  HIDDEN const std::vector<String>& memberNames();
  HIDDEN std::vector<String> staticNames();

  // Missing arguments take the declared defaults. Throws where there is nothing to make.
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
