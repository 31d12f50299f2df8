#pragma once

#include "runtime/runtime.h"

namespace jivo::game::cutscenes::dialogue {

// Whether a portrait was last shown (POPIN) or hidden (POPOUT).
struct DialogueCharAnimContext : Abstract {
  static constexpr int NONE = -1;
  static constexpr int POPIN = 0;
  static constexpr int POPOUT = 1;
};

}  // namespace jivo::game::cutscenes::dialogue
