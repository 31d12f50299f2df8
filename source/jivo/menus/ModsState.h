// The list of mods and nothing else. No script runs here, so it leads out of a mod whose main menu holds the player.
#pragma once

#include "flixel/FlxState.h"

namespace jivo::menus {

class ModsState : public flixel::FlxState {
 public:
  HIDDEN static void open();

  void create() override;
};

}  // namespace jivo::menus
