#include "vscript/Extension.h"

#include "runtime/Reflect.h"

namespace vscript {

static const Value* variable(const Ref<ScriptScope>& scope, const String& name) {
  return scope ? scope->findVariable(name) : nullptr;
}

Value scriptGet(Object* object, const Ref<ScriptScope>& scope, const String& name) {
  if (const Value* getter = variable(scope, "get_"_s + name)) return getter->to<Function>()();
  if (const Value* value = variable(scope, name)) return *value;
  return Reflect::getProperty(object, name);
}

Value scriptSet(Object* object, const Ref<ScriptScope>& scope, const String& name, const Value& value) {
  if (const Value* setter = variable(scope, "set_"_s + name)) return setter->to<Function>()(value);
  if (variable(scope, name)) {
    scope->variables.set(name, value);
    return value;
  }
  Reflect::setProperty(object, name, value);
  return Reflect::field(object, name);
}

}  // namespace vscript
