#include "jivo/backend/utils/AudioAnalyzer.h"

#include <algorithm>
#include <cmath>

#include "flixel/sound/FlxSound.h"
#include "lime/media/AudioBuffer.h"
#include "openfl/media/Sound.h"

namespace jivo::backend::utils {

void AudioAnalyzer::construct(const Ref<flixel::sound::FlxSound>& sound) {
  buffer = sound->_sound->__buffer;
  __peakByte = std::ldexp(1, buffer->bitsPerSample - 1) - 1;
  __timeMulti = static_cast<double>(buffer->sampleRate) * buffer->bitsPerSample;
}

double AudioAnalyzer::analyze(double startPos, double endPos) {
  if (!buffer->data || __peakByte <= 0) return 0;  // a streamed sound has no samples at hand
  constexpr int kStep = 4;
  std::string_view samples = buffer->data->view();
  double steps = __timeMulti / buffer->bitsPerSample / 1000 / kStep;  // a millisecond
  int64_t frameSize = 2 * std::max(buffer->channels, 1);
  int64_t end = static_cast<int64_t>(samples.size()) / frameSize;
  int64_t frame = static_cast<int64_t>(std::floor(std::clamp(steps * startPos, -1.0, 1e15))) * kStep;
  int64_t last = std::min(end, static_cast<int64_t>(std::floor(std::clamp(steps * endPos, -1.0, 1e15))) * kStep);
  int peak = 0;
  for (frame = std::max<int64_t>(frame, 0); frame < last; frame += kStep) {
    auto* at = reinterpret_cast<const uint8_t*>(samples.data()) + frame * frameSize;
    int sample = at[0] | at[1] << 8;
    peak = std::max(peak, sample > 32768 ? sample - 65536 : sample);
  }
  return peak / __peakByte;
}

}  // namespace jivo::backend::utils
