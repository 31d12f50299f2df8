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

// Measures the peak level of a sound between two times, for example to draw its waveform.
class AudioAnalyzer : public Object {
 public:
  Ref<lime::media::AudioBuffer> buffer;  // a stream is decoded by the first analyze()
  double __peakByte = 0;                 // largest possible sample
  double __timeMulti = 0;                // bits per second of one channel

  void construct(const Ref<flixel::sound::FlxSound>& sound);
  // Returns the highest sample of the first channel, from 0 to 1. Checks every fourth sample. Times in milliseconds.
  virtual double analyze(double startPos, double endPos);
  // Like analyze(), but takes the raw 16-bit samples, and doesn't scale the result. Doesn't need the global lock.
  HIDDEN static int peak(std::string_view samples, int channels, double sampleRate, double startPos, double endPos);
};

}  // namespace jivo::backend::utils
