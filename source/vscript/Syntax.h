// Base classes of the syntax tree.
//
// The tree consists of enum values (kinds of nodes, constants, types) and records (a node with its position, an
// argument, a case). Scripts access both by name. They may also pass an anonymous structure such as {e: ..., line: 1}
// where a record is expected: it is converted.
#pragma once

#include "runtime/runtime.h"

namespace vscript {

// Base class of the enum values. Their text form is "ExprDef.EConst": type and constructor, without the arguments.
class HIDDEN SyntaxValue : public EnumValue {
 public:
  String toString() override;
};

class SyntaxRecord : public Object {};

// Converts an anonymous structure to an object of the class. Returns an object of the class unchanged, and null for
// everything else.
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
