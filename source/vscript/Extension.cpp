#include "vscript/Extension.h"

#include "runtime/Reflect.h"

namespace vscript {

namespace {
Value callAccessor(const Value& accessor, const Value* arguments, int count) {
  Function function = accessor.to<Function>();
  return function.call(arguments, count);
}
}  // namespace

Value scriptGet(Object* object, const Ref<ScriptScope>& scope, const String& name) {
  if (Value* getter = scope->findVariable("get_"_s + name)) return callAccessor(*getter, nullptr, 0);
  if (Value* value = scope->findVariable(name)) return *value;
  return Reflect::getProperty(object, name);
}

Value scriptSet(Object* object, const Ref<ScriptScope>& scope, const String& name, const Value& value) {
  if (Value* setter = scope->findVariable("set_"_s + name)) return callAccessor(*setter, &value, 1);
  if (Value* variable = scope->findVariable(name)) return *variable = value;
  Reflect::setProperty(object, name, value);
  return Reflect::field(object, name);
}

}  // namespace vscript
