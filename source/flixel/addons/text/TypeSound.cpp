/*
 * Synthesizes a click of 20 milliseconds, two sine tones that die away exponentially, as 16-bit
 * mono samples. The first construction builds the buffer, and all later ones share it.
 */
#include "flixel/addons/text/TypeSound.h"

#include <cmath>

#include "lime/media/AudioBuffer.h"

namespace flixel::addons::text {

void TypeSound::construct() {
  static const Ref<lime::media::AudioBuffer> click = [] {
    constexpr int kRate = 44100, kLength = kRate / 50;
    auto buffer = make<lime::media::AudioBuffer>();
    buffer->channels = 1;
    buffer->sampleRate = kRate;
    buffer->data = Bytes::alloc(kLength * 2);
    for (int i = 0; i < kLength; ++i) {
      const double time = static_cast<double>(i) / kRate;
      const double wave = std::sin(time * 2 * M_PI * 1800) + 0.5 * std::sin(time * 2 * M_PI * 3100);
      // Stays within 6000 * 1.5 = 9000, so the cast cannot overflow.
      buffer->data->setUInt16(i * 2, static_cast<int16_t>(6000 * wave * std::exp(-time * 400)));
    }
    return buffer;
  }();
  __buffer = click;
}

}  // namespace flixel::addons::text
