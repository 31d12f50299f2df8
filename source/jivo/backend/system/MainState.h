// The state that starts the game, and starts it again when another mod is chosen. It shows nothing.
#pragma once

#include <optional>

#include "flixel/FlxState.h"

namespace jivo::backend::system {

class MainState : public flixel::FlxState {
 public:
  static inline bool initiated = false;
  static inline bool betaWarningShown = false;
  HIDDEN std::optional<String> mod;  // to play from now on; else the same one again
  HIDDEN bool isChosen = false;      // by the player, not by a script

  void create() override;

 private:
  void mountLibraries();
};

}  // namespace jivo::backend::system
