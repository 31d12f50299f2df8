#pragma once

#include "jivo/backend/scripting/MultiThreadedScript.h"

namespace jivo::backend::utils {

class EngineUtil : public Object {
 public:
  // Runs a script on a thread of its own. The new script shares the variables of the script that calls this function.
  static Ref<scripting::MultiThreadedScript> startMultithreadedScript(const String& path) {
    return make<scripting::MultiThreadedScript>(path, scripting::Script::curScript);
  }
};

}  // namespace jivo::backend::utils
