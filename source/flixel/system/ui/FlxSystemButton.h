#pragma once

#include "openfl/display/Sprite.h"

namespace openfl::display {
class Bitmap;
class BitmapData;
}  // namespace openfl::display

namespace flixel::system::ui {

// Small button with an icon, displayed above the game. In toggle mode it is dimmed while it is off.
class FlxSystemButton : public openfl::display::Sprite {
 public:
  using Self = FlxSystemButton;
  void construct(const Ref<openfl::display::BitmapData>& icon = nullptr, const Function& upHandler = {},
                 bool toggleMode = false);

  bool enabled = true;
  bool toggleMode = false;
  PROPERTY(bool, toggled) = false;
  Function upHandler;
  virtual void changeIcon(const Ref<openfl::display::BitmapData>& icon);
  virtual bool set_toggled(bool value);
  virtual void destroy();

 private:
  void clicked();
  Ref<openfl::display::Bitmap> icon_;
};

}  // namespace flixel::system::ui
