#include "jivo/backend/utils/AudioAnalyzer.h"

#include <algorithm>
#include <cmath>

#include "flixel/sound/FlxSound.h"
#include "lime/media/AudioBuffer.h"
#include "openfl/media/Sound.h"

namespace jivo::backend::utils {

void AudioAnalyzer::construct(const Ref<flixel::sound::FlxSound>& sound) {
  buffer = sound->_sound->__buffer->decoded();
  __peakByte = std::ldexp(1, buffer->bitsPerSample - 1) - 1;
  __timeMulti = static_cast<double>(buffer->sampleRate) * buffer->bitsPerSample;
}

double AudioAnalyzer::analyze(double startPos, double endPos) {
  if (!buffer->data || __peakByte <= 0) return 0;
  constexpr int kStep = 4;
  const size_t stride = kStep * 2 * static_cast<size_t>(std::max(buffer->channels, 1));
  const double probes = std::ceil((buffer->data->length - 1.0) / stride);
  auto probeAt = [&](double milliseconds) {
    double probe = std::floor(__timeMulti * milliseconds / (1000 * kStep) / buffer->bitsPerSample);
    return static_cast<size_t>(std::fmin(std::fmax(probe, 0), probes));  // of no number 0
  };
  const uint8_t* samples = buffer->data->data();
  int peak = 0;
  for (size_t probe = probeAt(startPos), end = probeAt(endPos); probe < end; ++probe) {
    const uint8_t* at = samples + probe * stride;
    int sample = at[0] | at[1] << 8;
    peak = std::max(peak, sample > 32768 ? sample - 65536 : sample);
  }
  return peak / __peakByte;
}

}  // namespace jivo::backend::utils
