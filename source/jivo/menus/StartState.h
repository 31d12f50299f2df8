#pragma once

#include "flixel/FlxState.h"

namespace jivo::menus {

// The first screen: the engine's name, and room for what a mod's global script puts there.
class StartState : public flixel::FlxState {
 public:
  void create() override;
};

}  // namespace jivo::menus
