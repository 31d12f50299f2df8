// Keybind menu for both players: a sub-state of the options or the pause menu, or a screen of its own.
//
// New keys take effect and are saved when the player leaves the menu. Until then the old keys work, so that the player
// can always operate the menu.
#pragma once

#include "flixel/group/FlxTypedGroup.h"
#include "jivo/backend/MusicBeatSubstate.h"

namespace flixel {
class FlxObject;
class FlxSprite;
}  // namespace flixel

namespace jivo::options::keybinds {

class KeybindsOptions : public backend::MusicBeatSubstate {
 public:
  using Self = KeybindsOptions;
  void construct(bool scriptsAllowed = true, const String& scriptName = nullptr);

  static inline Ref<KeybindsOptions> instance;

  // Records of name and settings. Each setting is a record of name and control, where the control "ACCEPT" stands for
  // the fields P1_ACCEPT and P2_ACCEPT of Options.
  Array<Record> categories;
  Ref<flixel::FlxCamera> settingCam;  // the menu's own camera if isSubState, else null
  bool p2Selected = false;
  int curSelected = 0;
  bool canSelect = true;                 // no row waits for a key
  Ref<flixel::FlxTypedGroup> alphabets;  // the rows, each a KeybindSetting
  Ref<flixel::FlxSprite> bg;
  Ref<flixel::FlxSprite> coloredBG;  // background in the colour of the note whose key is selected
  Array<int> noteColors;
  Ref<flixel::FlxObject> camFollow;
  bool isSubState = false;
  bool skipThisFrame = true;  // ignores the key that opened the menu

  void create() override;
  void update(double elapsed) override;
  void destroy() override;
  virtual void changeSelection(int change);

 private:
  void addRows();
  void tint();
  bool selectByClick();
  void leave();
};

}  // namespace jivo::options::keybinds
