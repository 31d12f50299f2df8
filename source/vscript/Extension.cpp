#include "vscript/Extension.h"

#include "runtime/Reflect.h"

namespace vscript {

static Value* variable(const Ref<ScriptScope>& scope, const String& name) {
  return scope ? scope->findVariable(name) : nullptr;
}

Value scriptGet(Object* object, const Ref<ScriptScope>& scope, const String& name) {
  if (Value* getter = variable(scope, "get_"_s + name)) return getter->to<Function>()();
  if (Value* value = variable(scope, name)) return *value;
  return Reflect::getProperty(object, name);
}

Value scriptSet(Object* object, const Ref<ScriptScope>& scope, const String& name, const Value& value) {
  if (Value* setter = variable(scope, "set_"_s + name)) return setter->to<Function>()(value);
  if (Value* place = variable(scope, name)) return *place = value;
  Reflect::setProperty(object, name, value);
  return Reflect::field(object, name);
}

}  // namespace vscript
