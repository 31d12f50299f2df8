#pragma once

#include "openfl/display/Sprite.h"

namespace openfl::display {
class Bitmap;
class BitmapData;
}  // namespace openfl::display

namespace flixel::system::ui {

// A small picture to click, above the game. As a switch it stays bright while it is on.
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
