// One control with the key of each player.
#pragma once

#include "flixel/group/FlxTypedSpriteGroup.h"

namespace jivo::menus::ui {
class Alphabet;
}

namespace jivo::options::keybinds {

class KeybindSetting : public flixel::FlxTypedSpriteGroup {
 public:
  using Self = KeybindSetting;
  // "value" as in P1_value of the settings. A note has its arrow before the name: a sheet and an animation of it.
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
  // Waits for a key, which becomes the only one. One of the callbacks is called at the end, the second when the
  // player wanted none.
  virtual void changeKeybind(const Function& callback, const Function& cancelCallback, bool p2 = false);

 private:
  void bind(int key, bool p2);
};

}  // namespace jivo::options::keybinds
