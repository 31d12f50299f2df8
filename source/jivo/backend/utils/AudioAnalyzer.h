#pragma once

#include <string_view>

#include "runtime/runtime.h"

namespace flixel::sound {
class FlxSound;
}
namespace lime::media {
class AudioBuffer;
}

namespace jivo::backend::utils {

// How loud a sound is between two moments: what waveforms are drawn from.
class AudioAnalyzer : public Object {
 public:
  Ref<lime::media::AudioBuffer> buffer;  // of a stream decoded with the first question
  double __peakByte = 0;                 // the largest sample there can be
  double __timeMulti = 0;                // bits a second of one channel

  void construct(const Ref<flixel::sound::FlxSound>& sound);
  // Highest sample of the first channel, 0 to 1; every fourth is looked at. Times in milliseconds.
  virtual double analyze(double startPos, double endPos);
  // The same for other threads: the highest of 16-bit samples between two moments.
  HIDDEN static int peak(std::string_view samples, int channels, double sampleRate, double startPos, double endPos);
};

}  // namespace jivo::backend::utils
