/*
 * Runs a function by looking it up among the stored variables; a name without a function gives an
 * empty result.
 */
#include "jivo/backend/scripting/DummyScript.h"

namespace jivo::backend::scripting {

Value DummyScript::onCall(const String& func, const Array<Value>& parameters) {
  Function function = variables.get(func).to<Function>();
  if (!function) return {};
  return parameters ? function.call(parameters.object()->data(), parameters.length()) : function();
}

}  // namespace jivo::backend::scripting
