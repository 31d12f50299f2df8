// A script class: a class that a script declares. Its objects are instances of a generated subclass of its native base
// class, or of TemplateClass if it has no base. Each object has an interpreter of its own, which holds the object's
// variables and methods and inherits the script's variables.
#pragma once

#include <unordered_set>

#include "vscript/Interp.h"

namespace vscript {

// The value of "super" in a script class. There is only one instance, so "super" is recognised by comparing pointers.
class StaticHandler : public Object {
 public:
  void construct() {}
};

class CustomClassHandler : public Object, public IVScriptCustomConstructor {
 public:
  Ref<Interp> ogInterp;  // of the script that declares the class
  String name;
  Array<Ref<Expr>> fields;
  String extend;  // full name of the base class; null if there is none
  Array<String> interfaces;
  static inline Ref<StaticHandler> staticHandler = make<StaticHandler>();

  void construct(const Ref<Interp>& ogInterp, const String& name, const Array<Ref<Expr>>& fields,
                 const String& extend = {}, const Array<String>& interfaces = {});
  Value hnew(const Array<Value>& args) override;
  String toString() override { return name; }
  // Creates a new instance of the object's script class. If the script was reloaded, uses its current declaration of
  // the class. Returns null for objects of native classes.
  HIDDEN static Value recreate(Object* object);

 private:
  void collectNames(const Ref<Expr>& node);
  const Variables& known(Class* type);
  Variables withTopLevelNames(const Variables& inherited, Class* type) const;
  // The next fields are shared by all objects of the class.
  std::vector<Ref<Code>> body_;              // the compiled body of the class
  std::unordered_set<String> names_;         // names that occur in the class's code
  Variables known_;                          // the script's variables that the objects inherit
  std::vector<std::pair<int, Value>> seen_;  // table index and value of each script variable when known_ was filled
  uint64_t shape_ = 0;
};

class TemplateClass : public Object, public IVScriptCustomBehaviour {
 public:
  Ref<ScriptScope> __interp;

  void construct() {}
  Value hset(const String& name, const Value& value) override { return scriptSet(this, held(), name, value); }
  Value hget(const String& name) override { return scriptGet(this, held(), name); }
  HIDDEN ScriptScope* scriptScope() override { return __interp.get(); }
  HIDDEN String toString() override {
    Ref<FunctionObject> own = overrideOf(__interp, "toString"_s);
    return own ? own->call(nullptr, 0).toString() : Object::toString();
  }

 private:
  const Ref<ScriptScope>& held() const {
    if (!__interp) throwNullReference();
    return __interp;
  }
};

}  // namespace vscript
