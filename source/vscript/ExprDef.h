// The kinds of syntax tree nodes. C++ code reads a node like this:
//
//   using enum ExprDef::Kind;
//   switch (node->e->kind()) {
//     case EBinop: return binop(node->e->get<String>(0), node->e->expr(1), node->e->expr(2));
//
// The arguments have the order of the constructors' parameters below. Flags may be null, which reads as false.
#pragma once

#include "vscript/CType.h"
#include "vscript/Const.h"
#include "vscript/Expr.h"

namespace vscript {

// construct() sets only the name and the type. Code that builds an optional argument must assign
// opt and value afterwards, or they stay null.
class FunctionArgument : public SyntaxRecord {
 public:
  String name;
  Ref<CType> t;
  Null<bool> opt;  // marked with "?" or has a default value
  Ref<Expr> value;

  void construct(const String& name = {}, const Ref<CType>& t = {}) {
    this->name = name;
    this->t = t;
  }
};

// One "name: expression" pair in the list that EObject holds.
class ObjectField : public SyntaxRecord {
 public:
  String name;
  Ref<Expr> e;

  void construct(const String& name = {}, const Ref<Expr>& e = {}) {
    this->name = name;
    this->e = e;
  }
};

// One case can list several values that share the same expr. The default branch is not a
// SwitchCase: ESwitch holds it as a separate argument.
class SwitchCase : public SyntaxRecord {
 public:
  Array<Ref<Expr>> values;
  Ref<Expr> expr;

  void construct(const Array<Ref<Expr>>& values = {}, const Ref<Expr>& expr = {}) {
    this->values = values;
    this->expr = expr;
  }
};

// Each constructor passes value() an index and then the node's arguments. The index must equal the
// position of the enumerator with the same name in Kind, and the arguments are later read by
// position, so changing either order breaks the code that reads nodes.
class ExprDef : public SyntaxValue {
  using Node = Ref<Expr>;
  using Nodes = Array<Ref<Expr>>;
  using Flag = Null<bool>;

 public:
  // In the order of the constructors below. Write "using enum ExprDef::Kind" before a switch.
  enum class Kind {
    // Counting starts at 0 here and reaches 28 at EClass. An enumerator inserted in between shifts
    // all later ones, so the numbers in their constructors must move with it.
    EConst,
    EIdent,
    EVar,
    EParent,
    EBlock,
    EField,
    EBinop,
    EUnop,
    ECall,
    EIf,
    EWhile,
    EFor,
    EBreak,
    EContinue,
    EFunction,
    EReturn,
    EArray,
    EArrayDecl,
    ENew,
    EThrow,
    ETry,
    EObject,
    ETernary,
    ESwitch,
    EDoWhile,
    EMeta,
    ECheckType,
    EImport,
    EClass
  };
  // The cast has no check. Index 6, for example, becomes EBinop because six enumerators precede
  // it.
  HIDDEN Kind kind() const { return static_cast<Kind>(index()); }
  // Arguments count from 0 and include those that aren't nodes: the operand of EUnop is expr(2),
  // after the operator and the prefix flag.
  HIDDEN Ref<Expr> expr(int argument) const { return get<Ref<Expr>>(argument); }
  // Fits only lists of nodes, such as exprs(1) of ECall. The lists in EFunction, EObject and
  // ESwitch have other element types and need get() with that type.
  HIDDEN Array<Ref<Expr>> exprs(int argument) const { return get<Array<Ref<Expr>>>(argument); }

  static Ref<ExprDef> EConst(const Ref<Const>& c) { return value<ExprDef>(0, c); }
  static Ref<ExprDef> EIdent(const String& v) { return value<ExprDef>(1, v); }
  // A declaration without an initial value has a null e.
  static Ref<ExprDef> EVar(const String& n, const Ref<CType>& t = {}, const Node& e = {}, Flag isPublic = {},
                           Flag isStatic = {}) {
    return value<ExprDef>(2, n, t, e, isPublic, isStatic);
  }
  static Ref<ExprDef> EParent(const Node& e) { return value<ExprDef>(3, e); }
  static Ref<ExprDef> EBlock(const Nodes& e) { return value<ExprDef>(4, e); }
  // The field's name is argument 1, not 0. CustomClassHandler::collectNames() relies on this
  // position.
  static Ref<ExprDef> EField(const Node& e, const String& f, Flag safe = {}) { return value<ExprDef>(5, e, f, safe); }
  static Ref<ExprDef> EBinop(const String& op, const Node& e1, const Node& e2) { return value<ExprDef>(6, op, e1, e2); }
  // The prefix flag tells "++x" from "x++", which have the same operator and operand.
  static Ref<ExprDef> EUnop(const String& op, bool prefix, const Node& e) { return value<ExprDef>(7, op, prefix, e); }
  static Ref<ExprDef> ECall(const Node& e, const Nodes& params) { return value<ExprDef>(8, e, params); }
  // Without an "else", e2 is null. ETernary has no such default, as both of its branches are
  // required.
  static Ref<ExprDef> EIf(const Node& cond, const Node& e1, const Node& e2 = {}) {
    return value<ExprDef>(9, cond, e1, e2);
  }
  static Ref<ExprDef> EWhile(const Node& cond, const Node& e) { return value<ExprDef>(10, cond, e); }
  // "for (k => v in it) e": the key is the last argument.
  static Ref<ExprDef> EFor(const String& v, const Node& it, const Node& e, const String& k = {}) {
    // A null String as argument 3 means that the loop names no key.
    return value<ExprDef>(11, v, it, e, k);
  }
  static Ref<ExprDef> EBreak() { return value<ExprDef>(12); }
  static Ref<ExprDef> EContinue() { return value<ExprDef>(13); }
  // The body is argument 1 and comes before the name, unlike in the source. A function without a
  // name has a null String there.
  static Ref<ExprDef> EFunction(const Array<Ref<FunctionArgument>>& args, const Node& e, const String& name = {},
                                const Ref<CType>& ret = {}, Flag isPublic = {}, Flag isStatic = {},
                                Flag isOverride = {}) {
    return value<ExprDef>(14, args, e, name, ret, isPublic, isStatic, isOverride);
  }
  // A null e stands for a "return" without a value.
  static Ref<ExprDef> EReturn(const Node& e = {}) { return value<ExprDef>(15, e); }
  static Ref<ExprDef> EArray(const Node& e, const Node& index) { return value<ExprDef>(16, e, index); }
  // "wantedType" is the declared type of the variable that gets the literal. It decides whether the literal is a map or
  // an array.
  static Ref<ExprDef> EArrayDecl(const Nodes& e, const Ref<CType>& wantedType = {}) {
    return value<ExprDef>(17, e, wantedType);
  }
  // The class is given by name, not as a node, so walking the child nodes doesn't find it. Code
  // that collects names must read argument 0 itself.
  static Ref<ExprDef> ENew(const String& cl, const Nodes& params) { return value<ExprDef>(18, cl, params); }
  static Ref<ExprDef> EThrow(const Node& e) { return value<ExprDef>(19, e); }
  // Holds a single catch clause: its variable, that variable's type and its body.
  static Ref<ExprDef> ETry(const Node& e, const String& v, const Ref<CType>& t, const Node& ecatch) {
    return value<ExprDef>(20, e, v, t, ecatch);
  }
  static Ref<ExprDef> EObject(const Array<Ref<ObjectField>>& fl) { return value<ExprDef>(21, fl); }
  static Ref<ExprDef> ETernary(const Node& cond, const Node& e1, const Node& e2) {
    return value<ExprDef>(22, cond, e1, e2);
  }
  static Ref<ExprDef> ESwitch(const Node& e, const Array<Ref<SwitchCase>>& cases, const Node& defaultExpr = {}) {
    return value<ExprDef>(23, e, cases, defaultExpr);
  }
  // The condition comes first, as in EWhile, although the source has it after the body.
  static Ref<ExprDef> EDoWhile(const Node& cond, const Node& e) { return value<ExprDef>(24, cond, e); }
  static Ref<ExprDef> EMeta(const String& name, const Nodes& args, const Node& e) {
    return value<ExprDef>(25, name, args, e);
  }
  static Ref<ExprDef> ECheckType(const Node& e, const Ref<CType>& t) { return value<ExprDef>(26, e, t); }
  static Ref<ExprDef> EImport(const String& path, const String& as = {}) { return value<ExprDef>(27, path, as); }
  // The parameters match those of CustomClassHandler::construct() after its interpreter. A null
  // extend means that the class has no base.
  static Ref<ExprDef> EClass(const String& name, const Nodes& fields, const String& extend = {},
                             const Array<String>& interfaces = {}) {
    return value<ExprDef>(28, name, fields, extend, interfaces);
  }
};

}  // namespace vscript
