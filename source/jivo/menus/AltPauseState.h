// Easter egg: one pause in a thousand opens this screen instead of the pause menu. It ends the song, which the player
// can then restart or leave.
#pragma once

#include "flixel/FlxSprite.h"
#include "jivo/backend/MusicBeatState.h"

namespace jivo::menus {

class AltPauseState : public backend::MusicBeatState {
 public:
  using Self = AltPauseState;
  void construct() { MusicBeatState::construct(); }

  Ref<flixel::FlxSprite> replayButton;
  Ref<flixel::FlxSprite> cancelButton;
  bool replaySelect = false;  // false: cancelButton is selected

  void create() override;
  void update(double elapsed) override;
  void destroy() override;
  virtual void changeThing();

 private:
  void leave();
  Ref<flixel::FlxSprite> addButton(double x, const String& resting, const String& chosen);
};

}  // namespace jivo::menus
