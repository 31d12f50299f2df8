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
  // For trees that are made while a script runs: what has been worked out, whatever it is.
  HIDDEN static Ref<Const> known(const Value& v) { return value<Const>(2, v); }
};

}  // namespace vscript
