// Main menu: a column of items, each of which opens a screen.
//
// "data/config/menuItems.txt" lists the items. A mod adds an item with a line in that file and a sprite sheet of the
// same name in "images/menus/mainmenu/", and opens its screen in onSelectItem.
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
  Ref<flixel::FlxTypedGroup> menuItems;  // a sprite for each item; the sprite's ID is the item's index
  Array<String> optionShit;              // names of the items
  Ref<flixel::FlxSprite> bg;
  Ref<flixel::FlxSprite> magenta;  // flashes in front of bg when an item is chosen
  Ref<flixel::FlxObject> camFollow;
  Ref<backend::JivoText> versionText;
  bool canAccessDebugMenus = true;  // key 7 opens the list of editors
  bool selectedSomethin = false;    // an item was chosen: keys are ignored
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
