#pragma once

#include "jivo/backend/scripting/Script.h"

namespace jivo::backend::scripting {

// Placeholder for a missing script. It stores variables, and call() works for functions that were set as variables.
class DummyScript : public Script {
 public:
  Map<String, Value> variables = Map<String, Value>::make();

  Value get(const String& name) override { return variables.get(name); }
  void set(const String& name, const Value& value) override { variables.set(name, value); }
  Value onCall(const String& func, const Array<Value>& parameters) override;
};

}  // namespace jivo::backend::scripting
