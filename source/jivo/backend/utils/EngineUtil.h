#pragma once

#include "jivo/backend/scripting/MultiThreadedScript.h"

namespace jivo::backend::utils {

class EngineUtil : public Object {
 public:
  // The new script shares the variables of the script that calls this.
  static Ref<scripting::MultiThreadedScript> startMultithreadedScript(const String& path) {
    return make<scripting::MultiThreadedScript>(path, scripting::Script::curScript);
  }
};

}  // namespace jivo::backend::utils
