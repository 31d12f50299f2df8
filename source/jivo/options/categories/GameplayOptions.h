// Options for playing songs. While the song offset is selected, the player can calibrate it: a metronome ticks on the
// beats of the music, and the camera zooms on the beats of the song clock. The offset is right when both happen at the
// same time.
#pragma once

#include "jivo/options/OptionsScreen.h"

namespace flixel::sound {
class FlxSound;
}
namespace jivo::options::type {
class NumOption;
}

namespace jivo::options::categories {

class GameplayOptions : public OptionsScreen {
 public:
  using Self = GameplayOptions;
  void construct();

  Ref<flixel::sound::FlxSound> __metronome;
  Ref<type::NumOption> offsetSetting;
  int __lastBeat = 0;      // last beat of the song clock
  int __lastSongBeat = 0;  // last beat of the music

  void update(double elapsed) override;
  void close() override;
  void destroy() override;
  virtual void __changeOffset(double value);
};

}  // namespace jivo::options::categories
