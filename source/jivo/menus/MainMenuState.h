// The main menu: a column of boards, each of which leads to a screen.
//
// "data/config/menuItems.txt" lists them. A mod adds a board by a line there and a sheet of that name in
// "images/menus/mainmenu/", and opens its screen in onSelectItem.
#pragma once

#include "flixel/FlxSprite.h"
#include "flixel/group/FlxTypedGroup.h"
#include "jivo/backend/MusicBeatState.h"

namespace jivo::backend {
class JivoText;
}

namespace jivo::menus {

class MainMenuState : public backend::MusicBeatState {
 public:
  using Self = MainMenuState;
  void construct(bool scriptsAllowed = true, const String& scriptName = nullptr);

  int curSelected = 0;
  Ref<flixel::FlxTypedGroup> menuItems;  // a sprite for each name; its ID is its place
  Array<String> optionShit;              // the names
  Ref<flixel::FlxSprite> bg;
  Ref<flixel::FlxSprite> magenta;  // flashes in front of it when something was chosen
  Ref<flixel::FlxObject> camFollow;
  Ref<backend::JivoText> versionText;
  bool canAccessDebugMenus = true;  // by the key 7
  bool selectedSomethin = false;    // keys count no longer
  bool forceCenterX = true;

  void create() override;
  void update(double elapsed) override;
  void resetSubState() override;
  HIDDEN void onSwitchVetoed() override;
  virtual void selectItem();
  virtual void changeItem(int change = 0);

 private:
  Ref<flixel::FlxSprite> addBackground(const String& image);
  void readKeys();
  void openChosen();
};

}  // namespace jivo::menus
