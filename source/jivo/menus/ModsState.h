// Screen that shows only the mod selection menu. It runs no scripts, so that the player can leave a mod even if the
// scripts of its main menu prevent that.
#pragma once

#include "flixel/FlxState.h"

namespace jivo::menus {

class ModsState : public flixel::FlxState {
 public:
  HIDDEN static void open();

  void create() override;
};

}  // namespace jivo::menus
