#pragma once

#include "vscript/Expr.h"

namespace vscript {

class CType;

// Metadata: "@name(params)". "params" is null if there are no parentheses.
class MetadataEntry : public SyntaxRecord {
 public:
  String name;
  Array<Ref<Expr>> params;

  void construct(const String& name = {}, const Array<Ref<Expr>>& params = {}) {
    this->name = name;
    this->params = params;
  }
};

// A field of an anonymous structure type.
class AnonTypeField : public SyntaxRecord {
 public:
  String name;
  Ref<CType> t;
  Array<Ref<MetadataEntry>> meta;  // null if the field has no metadata

  void construct(const String& name = {}, const Ref<CType>& t = {}, const Array<Ref<MetadataEntry>>& meta = {});
};

// A type annotation in a script.
class CType : public SyntaxValue {
 public:
  enum class Kind { CTPath, CTFun, CTAnon, CTParent, CTOpt, CTNamed };
  HIDDEN Kind kind() const { return static_cast<Kind>(index()); }

  // "params" is null if the type has no "<...>".
  static Ref<CType> CTPath(const Array<String>& path, const Array<Ref<CType>>& params = {}) {
    return value<CType>(0, path, params);
  }
  static Ref<CType> CTFun(const Array<Ref<CType>>& args, const Ref<CType>& ret) { return value<CType>(1, args, ret); }
  static Ref<CType> CTAnon(const Array<Ref<AnonTypeField>>& fields) { return value<CType>(2, fields); }
  static Ref<CType> CTParent(const Ref<CType>& t) { return value<CType>(3, t); }
  static Ref<CType> CTOpt(const Ref<CType>& t) { return value<CType>(4, t); }
  static Ref<CType> CTNamed(const String& name, const Ref<CType>& t) { return value<CType>(5, name, t); }
};

}  // namespace vscript
