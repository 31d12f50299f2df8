// Pause menu of a song. While it is open, everything behind it is paused.
//
// "script" is the asset id of a script for this menu, and applies until the next play state resets it. That script can
// change the music and the entries, and handle entries of its own. Its callbacks: create, postCreate, update,
// onChangeItem, onSelectOption, destroy.
#pragma once

#include "flixel/group/FlxTypedGroup.h"
#include "jivo/backend/MusicBeatSubstate.h"

namespace flixel::sound {
class FlxSound;
}
namespace jivo::backend::utils {
class JivoParentDisabler;
}
namespace jivo::game {
class PlayState;
}

namespace jivo::menus {

class PauseSubState : public backend::MusicBeatSubstate {
 public:
  using Self = PauseSubState;
  void construct(double x = 0, double y = 0);

  static inline String script = "";

  Ref<flixel::FlxTypedGroup> grpMenuShit;  // the entries, each an Alphabet
  Array<String> menuItems{"Resume",         "Restart Song", "Change Controls",
                          "Change Options", "Exit to menu", "Exit to charter"};
  int curSelected = 0;
  Ref<flixel::sound::FlxSound> pauseMusic;
  Ref<backend::scripting::Script> pauseScript;
  Ref<game::PlayState> game;
  bool __cancelDefault = false;  // the script has cancelled create, and replaces the whole menu
  Ref<backend::utils::JivoParentDisabler> parentDisabler;

  void create() override;
  void update(double elapsed) override;
  void destroy() override;
  void loadScript() override;
  virtual void selectOption();
  virtual void changeSelection(int change = 0);

 private:
  void addInfo();
  void restart();
  void exitToMenu();
  Ref<flixel::FlxCamera> ownCamera_;
  bool opening_ = true;
};

}  // namespace jivo::menus
