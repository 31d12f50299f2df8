// The installed mods as a list over the main menu. Choosing one starts the game's first state again with it.
#pragma once

#include "flixel/group/FlxTypedGroup.h"
#include "jivo/backend/MusicBeatSubstate.h"

namespace jivo::menus {

class ModSwitchMenu : public backend::MusicBeatSubstate {
 public:
  using Self = ModSwitchMenu;

  Array<String> mods = Array<String>::make();  // null at the end: none
  Ref<flixel::FlxTypedGroup> alphabets;
  int curSelected = 0;

  void create() override;
  void update(double elapsed) override;
  virtual void changeSelection(int change, bool force = false);
};

}  // namespace jivo::menus
