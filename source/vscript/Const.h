#pragma once

#include "vscript/Syntax.h"

namespace vscript {

// A literal in the source.
class Const : public SyntaxValue {
 public:
  enum class Kind { CInt, CFloat, CString };
  HIDDEN Kind kind() const { return static_cast<Kind>(index()); }

  static Ref<Const> CInt(int v) { return value<Const>(0, v); }
  static Ref<Const> CFloat(double f) { return value<Const>(1, f); }
  static Ref<Const> CString(const String& s) { return value<Const>(2, s); }
  // Any value as a literal, for syntax trees that are built while a script runs.
  HIDDEN static Ref<Const> known(const Value& v) { return value<Const>(2, v); }
};

}  // namespace vscript
