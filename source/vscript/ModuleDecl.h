// Syntax tree of a module: source text with a package, imports, classes and type aliases. See Parser::parseModule.
#pragma once

#include "vscript/ExprDef.h"

namespace vscript {

// Modifiers of a field, one value for each keyword. The number passed to value() is what tells
// them apart, so it must stay unique within the class.
class FieldAccess : public SyntaxValue {
 public:
  static Ref<FieldAccess> APublic() { return value<FieldAccess>(0); }
  static Ref<FieldAccess> APrivate() { return value<FieldAccess>(1); }
  static Ref<FieldAccess> AInline() { return value<FieldAccess>(2); }
  static Ref<FieldAccess> AOverride() { return value<FieldAccess>(3); }
  static Ref<FieldAccess> AStatic() { return value<FieldAccess>(4); }
  static Ref<FieldAccess> AMacro() { return value<FieldAccess>(5); }
};

class FunctionDeclaration : public SyntaxRecord {
 public:
  Array<Ref<FunctionArgument>> args;
  Ref<Expr> expr;
  Ref<CType> ret;
};

class VarDeclaration : public SyntaxRecord {
 public:
  String get;  // "get" and "set": the property's accessors, as in "var x(get, set)"
  String set;
  Ref<CType> type;
  Ref<Expr> expr;
};

// The declaration behind a field. Both kinds keep it as their first parameter but with different
// types, so check the kind before reading it: 0 holds a FunctionDeclaration, 1 a VarDeclaration.
class FieldKind : public SyntaxValue {
 public:
  static Ref<FieldKind> KFunction(const Ref<FunctionDeclaration>& f) { return value<FieldKind>(0, f); }
  static Ref<FieldKind> KVar(const Ref<VarDeclaration>& v) { return value<FieldKind>(1, v); }
};

class FieldDeclaration : public SyntaxRecord {
 public:
  String name;
  Array<Ref<MetadataEntry>> meta;
  // A list, because modifiers combine: a field can hold both APublic and AStatic.
  Array<Ref<FieldAccess>> access;
  Ref<FieldKind> kind;
};

class TypedefDeclaration : public SyntaxRecord {
 public:
  String name;
  Array<Ref<MetadataEntry>> meta;
  Record params;  // always empty: type parameters aren't supported
  // Needs its initializer: a plain bool would otherwise start with an indeterminate value.
  bool isPrivate = false;
  Ref<CType> t;
};

class ClassDeclaration : public SyntaxRecord {
 public:
  String name;
  Array<Ref<MetadataEntry>> meta;
  Record params;  // always empty: type parameters aren't supported
  // A single type, so a class extends at most one other, while "implement" takes several.
  Ref<CType> extend;
  Array<Ref<CType>> implement;
  Array<Ref<FieldDeclaration>> fields;
  bool isPrivate = false;
  bool isExtern = false;
};

class ModuleDecl : public SyntaxValue {
 public:
  static Ref<ModuleDecl> DPackage(const Array<String>& path) { return value<ModuleDecl>(0, path); }
  // The flag is stored even when the caller omits it: DImport(path) equals DImport(path, false),
  // so an import has two parameters in either case.
  static Ref<ModuleDecl> DImport(const Array<String>& path, bool everything = false) {
    return value<ModuleDecl>(1, path, everything);
  }
  static Ref<ModuleDecl> DClass(const Ref<ClassDeclaration>& c) { return value<ModuleDecl>(2, c); }
  static Ref<ModuleDecl> DTypedef(const Ref<TypedefDeclaration>& c) { return value<ModuleDecl>(3, c); }
};

}  // namespace vscript
