// The seam between compiled classes and the scripts that extend them.
//
// A script class with a compiled base is an object of a generated subclass, named like the base
// plus "_HSX": a real C++ object that engine code stores and calls like any other. Each of its
// virtual methods looks first whether the instance's script has a function of that name.
// tools/bindings writes those subclasses; what they need of the interpreter is declared here, so
// that the two don't depend on each other.
#pragma once

#include <bit>

#include "runtime/Reflect.h"

namespace vscript {

// What an interpreter is to the objects that it gives a script side.
class ScriptScope : public Object {
 public:
  HIDDEN Map<String, Value> variables;  // the script's globals
  // For an object of a script class: what the declaring script knew when the object was made. The objects
  // share it, so nobody writes there; a variable of the same name comes first.
  HIDDEN Map<String, Value> inherited = nothing;

  HIDDEN Value* ownVariable(const String& name) const {
    return variables ? variables.object()->table().get(name) : nullptr;
  }
  HIDDEN const Value* findVariable(const String& name) const {
    const Value* own = ownVariable(name);
    return own ? own : inherited.object()->table().get(name);
  }
  // Stands for the names of both.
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
  // Where scriptGet and scriptSet are all that hget and hset do, the script they look into: the
  // interpreter then does it for them, and remembers what it found.
  HIDDEN virtual ScriptScope* scriptScope() { return nullptr; }
  HIDDEN bool readOwn(const String& name, bool accessors, Value& value) override;
  HIDDEN bool writeOwn(const String& name, bool accessors, const Value& value) override;
};

// Values that "new" hands its arguments to.
class IVScriptCustomConstructor {
 public:
  virtual ~IVScriptCustomConstructor() = default;
  virtual Value hnew(const Array<Value>& arguments) = 0;
};

// The script's function that takes a method's place, or null.
FunctionObject* overrideOf(const Ref<ScriptScope>& scope, const String& method);
template <class R, class... A>
R answerOf(FunctionObject* function, const A&... arguments) {
  const Ref<FunctionObject> held = function;  // it may put another in its place
  const Value values[] = {Value(arguments)..., Value()};
  const Value answer = function->call(values, sizeof...(A));
  if constexpr (!std::is_void_v<R>) return answer.to<std::remove_cvref_t<R>>();
}

// hget and hset of every script-made object: accessors of the script, its variables, then the
// object's own properties. Without a scope, those alone.
Value scriptGet(Object* object, const Ref<ScriptScope>& scope, const String& name);
Value scriptSet(Object* object, const Ref<ScriptScope>& scope, const String& name, const Value& value);

// What the generated subclasses have beside their methods.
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
