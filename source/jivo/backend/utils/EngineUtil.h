#pragma once

#include "jivo/backend/scripting/MultiThreadedScript.h"

namespace jivo::backend::utils {

class EngineUtil : public Object {
 public:
  // It shares the variables of the script that asks for it.
  static Ref<scripting::MultiThreadedScript> startMultithreadedScript(const String& path) {
    return make<scripting::MultiThreadedScript>(path, scripting::Script::curScript);
  }
};

}  // namespace jivo::backend::utils
