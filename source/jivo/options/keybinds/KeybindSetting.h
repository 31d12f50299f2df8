// Row of the keybind menu: a game action, such as "Accept", with the key of each player.
#pragma once

#include "flixel/group/FlxTypedSpriteGroup.h"

namespace jivo::menus::ui {
class Alphabet;
}

namespace jivo::options::keybinds {

class KeybindSetting : public flixel::FlxTypedSpriteGroup {
 public:
  using Self = KeybindSetting;
  // "value" is the name of the setting without "P1_" or "P2_". The last two parameters are the sprite sheet and the
  // animation of an icon before the name, such as the arrow of a note.
  void construct(double x, double y, const String& name, const String& value, const String& sparrowIcon = nullptr,
                 const String& sparrowAnim = nullptr);

  Ref<menus::ui::Alphabet> title;
  Ref<menus::ui::Alphabet> bind1, bind2;
  Ref<flixel::FlxSprite> icon;
  bool p2Selected = false;
  String value;
  int option1 = 0, option2 = 0;  // key codes, 0 for none

  void update(double elapsed) override;
  virtual void updateText();
  // Waits for a key, which replaces the player's old keys of this action. Then calls "callback" if the action has a
  // key, else "cancelCallback".
  virtual void changeKeybind(const Function& callback, const Function& cancelCallback, bool p2 = false);

 private:
  void bind(int key, bool p2);
};

}  // namespace jivo::options::keybinds
