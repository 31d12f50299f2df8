/*
 * Resolves member names for objects of script classes. readOwn() and writeOwn() look only at the
 * object's own variables and report whether they handled the name. scriptGet() and scriptSet()
 * also search the inherited variables and end at the native property. overrideOf() finds the
 * script function that replaces a native method.
 */
#include "vscript/Extension.h"

namespace vscript {

static const Value* variable(const Ref<ScriptScope>& scope, const String& name) {
  return scope ? scope->findVariable(name) : nullptr;
}

// An accessor wins over a variable of the same name. If the result is false, "value" is left
// unchanged.
bool IVScriptCustomBehaviour::readOwn(const String& name, bool accessors, Value& value) {
  ScriptScope* scope = scriptScope();
  const Value* getter = scope && accessors ? scope->ownVariable("get_"_s + name) : nullptr;
  const Value* own = scope && !getter ? scope->ownVariable(name) : nullptr;
  if (getter) value = getter->to<Function>()();
  if (own) value = *own;
  return getter || own;
}

bool IVScriptCustomBehaviour::writeOwn(const String& name, bool accessors, const Value& value) {
  ScriptScope* scope = scriptScope();
  const Value* setter = scope && accessors ? scope->ownVariable("set_"_s + name) : nullptr;
  Value* own = scope && !setter ? scope->ownVariable(name) : nullptr;
  if (setter) setter->to<Function>()(value);
  if (own) *own = value;
  return setter || own;
}

FunctionObject* overrideOf(const Ref<ScriptScope>& scope, const String& method) {
  // The mark works once: it is cleared here, so the next lookup of the method finds the override
  // again.
  if (Member::superMethod && method == Member::superMethod) {
    Member::superMethod = nullptr;
    return nullptr;
  }
  Value* value = scope ? scope->ownVariable(method) : nullptr;
  return value ? objectAs<FunctionObject>(value->object()) : nullptr;
}

Value scriptGet(Object* object, const Ref<ScriptScope>& scope, const String& name) {
  if (const Value* getter = variable(scope, "get_"_s + name)) return getter->to<Function>()();
  if (const Value* value = variable(scope, name)) return *value;
  return Reflect::getProperty(object, name);
}

Value scriptSet(Object* object, const Ref<ScriptScope>& scope, const String& name, const Value& value) {
  if (const Value* setter = variable(scope, "set_"_s + name)) return setter->to<Function>()(value);
  if (variable(scope, name)) {
    // Stores into the object's own map even if the name was found in "inherited", which other
    // objects share.
    scope->variables.set(name, value);
    return value;
  }
  Reflect::setProperty(object, name, value);
  // Reads the value back, because a native setter may store something else than it was given.
  return Reflect::field(object, name);
}

}  // namespace vscript
