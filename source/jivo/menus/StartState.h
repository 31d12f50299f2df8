#pragma once

#include "jivo/backend/MusicBeatState.h"

namespace jivo::menus {

// The first screen: the engine's name, and room for what a mod's scripts put there.
class StartState : public backend::MusicBeatState {
 public:
  void create() override;
};

}  // namespace jivo::menus
