// How loud the song's sounds are, a value for each row of pixels of the grid, packed into pictures that a shader draws
// as waveforms. It outlives the editor's screen, so that nothing is computed twice.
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

  double ampsNeeded = 0;  // one for each row of pixels
  PROPERTY_READER(int, ampSqrt);
  Map<String, Ref<openfl::display::BitmapData>> waveDatas = Map<String, Ref<openfl::display::BitmapData>>::make();
  Map<String, Ref<backend::shaders::CustomShader>> waveShaders =
      Map<String, Ref<backend::shaders::CustomShader>>::make();
  Map<String, Ref<flixel::sound::FlxSound>> sounds = Map<String, Ref<flixel::sound::FlxSound>>::make();
  Map<String, Ref<backend::utils::AudioAnalyzer>> analyzers = Map<String, Ref<backend::utils::AudioAnalyzer>>::make();
  Array<String> waveformList = Array<String>::make();  // as the menus offer them

  void destroy() override;
  virtual int get_ampSqrt();
  virtual Ref<openfl::display::BitmapData> generateData(const String& name, const Ref<flixel::sound::FlxSound>& sound);
  virtual Ref<backend::shaders::CustomShader> generateShader(const String& name,
                                                             const Ref<flixel::sound::FlxSound>& sound);
  virtual void clearWaveform(const String& name);
  virtual void clearWaveforms();
};

}  // namespace jivo::editors::charter
