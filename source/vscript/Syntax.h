// What all parts of the syntax tree have in common.
//
// The tree is made of enum values (kinds of nodes, constants, types) and of records (a node with
// its position, an argument, a case). Scripts read both by name and may hand in records that they
// wrote themselves, {e: ..., line: 1}: wherever a typed record is expected, those are converted.
#pragma once

#include "runtime/runtime.h"

namespace vscript {

// Writes itself as "ExprDef.EConst": type and constructor, never the arguments.
class HIDDEN SyntaxValue : public EnumValue {
 public:
  String toString() override;
};

class SyntaxRecord : public Object {};

// The record as an object of that class; null when it is neither that nor an anonymous structure.
Ref<Object> syntaxRecord(Object* object, Class* type);

}  // namespace vscript

template <class T>
  requires std::derived_from<T, vscript::SyntaxRecord>
struct Convert<Ref<T>> {
  static Value to(const Ref<T>& ref) { return static_cast<Object*>(ref.get()); }
  static Ref<T> from(const Value& value) {
    Object* object = value.object();
    if (!object) return nullptr;
    if (object->getClass() == classOf<T>()) [[likely]]
      return static_cast<T*>(object);
    Ref<Object> record = vscript::syntaxRecord(object, classOf<T>());
    return static_cast<T*>(record.get());
  }
};
