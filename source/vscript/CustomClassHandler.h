// A class that a script declares. Its objects are made by the compiled base's extension class, or are
// TemplateClass objects without a base. Each has an interpreter of its own, seeded from the script's:
// that is where its variables and methods live.
#pragma once

#include <unordered_set>

#include "vscript/Interp.h"

namespace vscript {

// The value of "super" inside a class, known by its identity.
class StaticHandler : public Object {
 public:
  void construct() {}
};

class CustomClassHandler : public Object, public IVScriptCustomConstructor {
 public:
  Ref<Interp> ogInterp;  // the declaring one
  String name;
  Array<Ref<Expr>> fields;
  String extend;  // full name, null for none
  Array<String> interfaces;
  static inline Ref<StaticHandler> staticHandler = make<StaticHandler>();

  void construct(const Ref<Interp>& ogInterp, const String& name, const Array<Ref<Expr>>& fields,
                 const String& extend = {}, const Array<String>& interfaces = {});
  Value hnew(const Array<Value>& args) override;
  String toString() override { return name; }
  // Another object of the script class that this one is of, as the script declares the class by now. Null for
  // all others.
  HIDDEN static Value recreate(Object* object);

 private:
  void study(const Ref<Expr>& node);
  const Variables& known(Class* type);
  std::vector<Value> borrow(Interp& interp, Class* type);
  // Shared by all objects: the class body, and what they know of the script.
  std::vector<Ref<Code>> body_;
  std::unordered_set<String> names_;  // that the class's text speaks of
  Variables known_;
  std::vector<std::pair<int, Value>> seen_;  // places and values of the script's variables when that was noted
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
