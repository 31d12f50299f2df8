// Errors in scripts are thrown as an Error, both while a script is parsed and while it runs:
//
//   throwValue(make<Error>(ErrorDef::EUnknownVariable(name), node->pmin, node->pmax, node->origin, node->line));
#pragma once

#include "vscript/Syntax.h"

namespace vscript {

// The first argument of value() is the index of the error's kind and the rest are its arguments,
// so each constructor here needs a number of its own.
class ErrorDef : public SyntaxValue {
 public:
  static Ref<ErrorDef> EInvalidChar(int c) { return value<ErrorDef>(0, c); }
  static Ref<ErrorDef> EUnexpected(const String& s) { return value<ErrorDef>(1, s); }
  // Kinds without arguments are still built by a call, like the others.
  static Ref<ErrorDef> EUnterminatedString() { return value<ErrorDef>(2); }
  static Ref<ErrorDef> EUnterminatedComment() { return value<ErrorDef>(3); }
  static Ref<ErrorDef> EInvalidPreprocessor(const String& msg) { return value<ErrorDef>(4, msg); }
  static Ref<ErrorDef> EUnknownVariable(const String& v) { return value<ErrorDef>(5, v); }
  static Ref<ErrorDef> EInvalidIterator(const String& v) { return value<ErrorDef>(6, v); }
  static Ref<ErrorDef> EInvalidOp(const String& op) { return value<ErrorDef>(7, op); }
  static Ref<ErrorDef> EInvalidAccess(const String& f) { return value<ErrorDef>(8, f); }
  static Ref<ErrorDef> ECustom(const String& msg) { return value<ErrorDef>(9, msg); }
  static Ref<ErrorDef> EInvalidClass(const String& className) { return value<ErrorDef>(10, className); }
  static Ref<ErrorDef> EAlreadyExistingClass(const String& className) { return value<ErrorDef>(11, className); }
};

// Pairs the kind of error with a place in the source. When a node causes it, the last four
// arguments of construct() are copied from that node, as in the example above.
class Error : public Object {
 public:
  Ref<ErrorDef> e;
  // Same units as in Expr: UTF-16 positions of the first and last character.
  int pmin = 0;
  int pmax = 0;
  String origin;
  int line = 0;

  void construct(const Ref<ErrorDef>& e, int pmin, int pmax, const String& origin, int line);
  // The text is built from the fields on each call, not stored.
  String toString() override;  // "origin:line: message"
};

}  // namespace vscript
