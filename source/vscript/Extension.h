// Connects native classes with the script classes that extend them.
//
// An object of a script class with a native base is an instance of a generated subclass, named like the base plus
// "_HSX": a real C++ object that engine code stores and calls like any other. Each of its virtual methods first checks
// whether the script class overrides it. tools/bindings generates these subclasses. They include only this header, so
// they don't depend on the interpreter.
#pragma once

#include <bit>

#include "runtime/Reflect.h"

namespace vscript {

// Variables of a script, or of an object of a script class. Interp derives from this class.
class ScriptScope : public Object {
 public:
  HIDDEN Map<String, Value> variables;  // variables and functions by name
  // For an object of a script class: variables that the declaring script had when the object was created. Read-only,
  // because objects share the map. An entry of "variables" with the same name takes precedence.
  HIDDEN Map<String, Value> inherited = nothing;

  HIDDEN Value* ownVariable(const String& name) const {
    return variables ? variables.object()->table().get(name) : nullptr;
  }
  HIDDEN const Value* findVariable(const String& name) const {
    const Value* own = ownVariable(name);
    return own ? own : inherited.object()->table().get(name);
  }
  // Shape id of both maps, for inline caches.
  HIDDEN uint64_t shape() const {
    return variables.object()->table().shape() ^ std::rotl(inherited.object()->table().shape(), 7);
  }

 protected:
  static inline const Map<String, Value> nothing = Map<String, Value>::make();
};

// Objects that handle reads and writes of their members themselves.
class IVScriptCustomBehaviour : public FieldOwner {
 public:
  virtual Value hset(const String& name, const Value& value) = 0;
  virtual Value hget(const String& name) = 0;
  // If hget and hset only call scriptGet and scriptSet, returns the scope that they use, so that the interpreter can
  // access its variables directly, with an inline cache. Else returns null.
  HIDDEN virtual ScriptScope* scriptScope() { return nullptr; }
  HIDDEN bool readOwn(const String& name, bool accessors, Value& value) override;
  HIDDEN bool writeOwn(const String& name, bool accessors, const Value& value) override;
};

// Interface of script classes: "new" calls hnew with its arguments.
class IVScriptCustomConstructor {
 public:
  virtual ~IVScriptCustomConstructor() = default;
  virtual Value hnew(const Array<Value>& arguments) = 0;
};

// The script's override of a method. Null if there is none, or if the script is calling the method on "super".
FunctionObject* overrideOf(const Ref<ScriptScope>& scope, const String& method);
template <class R, class... A>
R answerOf(FunctionObject* function, const A&... arguments) {
  const Ref<FunctionObject> held = function;  // keeps the function alive: it may replace itself while it runs
  const Value values[] = {Value(arguments)..., Value()};
  const Value answer = function->call(values, sizeof...(A));
  if constexpr (!std::is_void_v<R>) return answer.to<std::remove_cvref_t<R>>();
}

// hget and hset for objects of script classes. They use the script's accessors (get_x, set_x) first, then its
// variables, then the object's native properties. If the scope is null, they use only the native properties.
Value scriptGet(Object* object, const Ref<ScriptScope>& scope, const String& name);
Value scriptSet(Object* object, const Ref<ScriptScope>& scope, const String& name, const Value& value);

// Base of the generated subclasses: connects the object with its script's variables.
class ScriptMade : public IVScriptCustomBehaviour {
 public:
  explicit ScriptMade(Object* object) : object_(object) {}
  Value hget(const String& name) override { return scriptGet(object_, __interp, name); }
  Value hset(const String& name, const Value& value) override { return scriptSet(object_, __interp, name, value); }
  ScriptScope* scriptScope() override { return __interp.get(); }

  Ref<ScriptScope> __interp;

 private:
  Object* object_;
};

}  // namespace vscript
