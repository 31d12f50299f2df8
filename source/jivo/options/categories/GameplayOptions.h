// How songs are played. While the offset is the chosen option, the music ticks on its beats and the picture bumps on
// those of the song clock: when both come together, the offset is right.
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
  int __lastBeat = 0;      // of the clock
  int __lastSongBeat = 0;  // of the music

  void update(double elapsed) override;
  void close() override;
  void destroy() override;
  virtual void __changeOffset(double value);
};

}  // namespace jivo::options::categories
