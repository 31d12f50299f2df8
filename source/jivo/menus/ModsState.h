// Screen that shows only the list of mods. It runs no scripts, so that the player can leave a mod even if its main menu
// blocks every other way.
#pragma once

#include "flixel/FlxState.h"

namespace jivo::menus {

class ModsState : public flixel::FlxState {
 public:
  HIDDEN static void open();

  void create() override;
};

}  // namespace jivo::menus
