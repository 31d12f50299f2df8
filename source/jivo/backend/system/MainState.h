// Invisible state that loads the mods, then opens the first screen. Opened again to change or reload mods.
#pragma once

#include <optional>

#include "flixel/FlxState.h"

namespace jivo::backend::system {

class MainState : public flixel::FlxState {
 public:
  static inline bool initiated = false;
  static inline bool betaWarningShown = false;
  HIDDEN std::optional<String> mod;  // mod to load; null: no mod; not set: reload the current mod
  HIDDEN bool isChosen = false;      // the mod was chosen by the player, not by a script

  void create() override;

 private:
  void mountLibraries();
};

}  // namespace jivo::backend::system
