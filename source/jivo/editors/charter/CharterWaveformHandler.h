// Waveforms of the song's tracks: one peak level per pixel row of the grid, packed into bitmaps that a shader draws.
// The handler is kept during a playtest, so that nothing is computed twice.
#pragma once

#include "flixel/FlxBasic.h"

namespace flixel::sound {
class FlxSound;
}
namespace jivo::backend::shaders {
class CustomShader;
}
namespace jivo::backend::utils {
class AudioAnalyzer;
}
namespace openfl::display {
class BitmapData;
}

namespace jivo::editors::charter {

class CharterWaveformHandler : public flixel::FlxBasic {
 public:
  using Self = CharterWaveformHandler;
  void construct();

  double ampsNeeded = 0;  // number of peak levels: one per pixel row of the grid
  PROPERTY_READER(int, ampSqrt);
  Map<String, Ref<openfl::display::BitmapData>> waveDatas = Map<String, Ref<openfl::display::BitmapData>>::make();
  Map<String, Ref<backend::shaders::CustomShader>> waveShaders =
      Map<String, Ref<backend::shaders::CustomShader>>::make();
  Map<String, Ref<flixel::sound::FlxSound>> sounds = Map<String, Ref<flixel::sound::FlxSound>>::make();
  Map<String, Ref<backend::utils::AudioAnalyzer>> analyzers = Map<String, Ref<backend::utils::AudioAnalyzer>>::make();
  Array<String> waveformList = Array<String>::make();  // names of the tracks, in the order of the menus

  void destroy() override;
  virtual int get_ampSqrt();
  virtual Ref<openfl::display::BitmapData> generateData(const String& name, const Ref<flixel::sound::FlxSound>& sound);
  virtual Ref<backend::shaders::CustomShader> generateShader(const String& name,
                                                             const Ref<flixel::sound::FlxSound>& sound);
  virtual void clearWaveform(const String& name);
  virtual void clearWaveforms();
};

}  // namespace jivo::editors::charter
