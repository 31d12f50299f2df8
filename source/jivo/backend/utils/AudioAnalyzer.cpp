/*
 * Finds the loudest positive sample of a sound's first channel in a span of time. construct()
 * takes the buffer and its scaling values from the sound, analyze() makes sure that samples are
 * present and scales the result, and peak() scans the raw bytes.
 */
#include "jivo/backend/utils/AudioAnalyzer.h"

#include <algorithm>
#include <cmath>

#include "flixel/sound/FlxSound.h"
#include "lime/media/AudioBuffer.h"
#include "openfl/media/Sound.h"

namespace jivo::backend::utils {

void AudioAnalyzer::construct(const Ref<flixel::sound::FlxSound>& sound) {
  buffer = sound->_sound->__buffer;
  // For 16 bits: 2^15 - 1 = 32767.
  __peakByte = std::ldexp(1, buffer->bitsPerSample - 1) - 1;
  __timeMulti = static_cast<double>(buffer->sampleRate) * buffer->bitsPerSample;
}

double AudioAnalyzer::analyze(double startPos, double endPos) {
  if (!buffer->data) buffer = buffer->decoded();
  if (!buffer->data || __peakByte <= 0) return 0;
  // Undoes the multiplication in construct(), which gives the sample rate again.
  const double rate = __timeMulti / buffer->bitsPerSample;
  return peak(buffer->data->view(), buffer->channels, rate, startPos, endPos) / __peakByte;
}

int AudioAnalyzer::peak(std::string_view samples, int channels, double sampleRate, double startPos, double endPos) {
  constexpr int kStep = 4;
  const size_t stride = kStep * 2 * static_cast<size_t>(std::max(channels, 1));
  // Number of probes whose two bytes both lie within the data. With a stride of 16, 17 bytes allow
  // one probe, because a second would need bytes 16 and 17.
  const double probes = std::ceil((samples.size() - 1.0) / stride);
  const auto probeAt = [&](double milliseconds) {
    const double probe = std::floor(sampleRate * milliseconds / (1000 * kStep));
    return static_cast<size_t>(std::fmin(std::fmax(probe, 0), probes));  // 0 for NaN
  };
  const auto* bytes = reinterpret_cast<const uint8_t*>(samples.data());
  int highest = 0;
  for (size_t probe = probeAt(startPos), end = probeAt(endPos); probe < end; ++probe) {
    const uint8_t* at = bytes + probe * stride;
    // Little-endian and signed: 0xFFFF becomes 65535 - 65536 = -1. Negative samples never raise
    // the result, which starts at 0.
    const int sample = at[0] | at[1] << 8;
    highest = std::max(highest, sample > 32768 ? sample - 65536 : sample);
  }
  return highest;
}

}  // namespace jivo::backend::utils
