#pragma once

#include "jivo/editors/ui/UIButton.h"

class Bytes;
namespace flixel::sound {
class FlxSound;
}
namespace flixel::ui {
class FlxBar;
}

namespace jivo::editors::ui {

// Plays the content of a sound file: a button, a bar to seek in the sound, and a bar for the volume.
class UIAudioPlayer : public UIButton {
 public:
  using Self = UIAudioPlayer;
  void construct(double x, double y, const Ref<Bytes>& bytes);

  Ref<flixel::sound::FlxSound> sound;
  Ref<flixel::FlxSprite> playingSprite;
  Ref<UIText> timeText;
  Ref<flixel::ui::FlxBar> timeBar;
  Ref<flixel::FlxSprite> timeBarPlayer;
  Ref<UISprite> timeBarSpr;
  Ref<flixel::FlxSprite> volumeIcon;
  Ref<flixel::ui::FlxBar> volumeBar;
  Ref<UISprite> volumeBarSpr;
  Ref<flixel::ui::FlxBar> draggingObj;  // the bar on which the mouse button was pressed
  bool wasPlaying = false;              // the sound was playing before the user began to seek
  int nextPlayerColor = 0x440364;

  void destroy() override;
  void update(double elapsed) override;

 private:
  Ref<flixel::ui::FlxBar> addBar(double x, double y, int width, int height, const String& variable, double most);
  Ref<UISprite> addTarget(const Ref<flixel::ui::FlxBar>& bar);
  void toggle();
  void showTime();
  void drag();
};

}  // namespace jivo::editors::ui
