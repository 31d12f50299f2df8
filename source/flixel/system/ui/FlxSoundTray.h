// Volume display that slides in from the top of the window for a moment when the volume changes.
#pragma once

#include "openfl/display/Sprite.h"
#include "openfl/text/TextField.h"

namespace flixel::system::ui {

class FlxSoundTray : public openfl::display::Sprite {
 public:
  void construct();

  // Asset ids of the sounds for a volume change; null for none. volumeUpChangeSFX and volumeDownChangeSFX take
  // precedence over volumeChangeSFX.
  static inline String volumeChangeSFX, volumeUpChangeSFX, volumeDownChangeSFX;

  bool active = false;
  bool silent = false;
  Ref<openfl::text::TextField> text;

  virtual void update(double milliseconds);
  virtual void show(bool up = false);
  virtual void screenCenter();

 private:
  void drawBars(int level);
  double timer_ = 0;  // seconds until the tray slides out
};

}  // namespace flixel::system::ui
