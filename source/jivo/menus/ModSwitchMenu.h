// Sub-state with the list of installed mods. Choosing a mod opens MainState, which restarts the game with that mod.
#pragma once

#include "flixel/group/FlxTypedGroup.h"
#include "jivo/backend/MusicBeatSubstate.h"

namespace jivo::menus {

class ModSwitchMenu : public backend::MusicBeatSubstate {
 public:
  using Self = ModSwitchMenu;

  Array<String> mods = Array<String>::make();  // the last entry is null: no mod
  Ref<flixel::FlxTypedGroup> alphabets;
  int curSelected = 0;

  void create() override;
  void update(double elapsed) override;
  virtual void changeSelection(int change, bool force = false);
};

}  // namespace jivo::menus
