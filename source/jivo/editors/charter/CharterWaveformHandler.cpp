/*
 * Turns sound tracks into bitmaps of peak levels and the shaders that draw them on the grid.
 * generateShader asks generateData for a bitmap, which starts out black while a worker measures
 * the track; the finished pixels are then copied into that same bitmap. Sounds, analyzers, bitmaps
 * and shaders are stored under the waveform's name, and clearing a waveform drops them together.
 */
#include "jivo/editors/charter/CharterWaveformHandler.h"

#include <cmath>

#include "flixel/sound/FlxSound.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/shaders/CustomShader.h"
#include "jivo/backend/utils/AudioAnalyzer.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/Grid.h"
#include "jivo/editors/charter/TempoMap.h"
#include "jivo/options/Options.h"
#include "lime/media/AudioBuffer.h"
#include "lime/media/SoundFile.h"
#include "lime/media/vorbis/VorbisFile.h"
#include "openfl/display/BitmapData.h"

namespace jivo::editors::charter {
namespace {

using backend::shaders::CustomShader;
using backend::utils::AudioAnalyzer;
using flixel::sound::FlxSound;
using openfl::display::BitmapData;
using openfl::display::ShaderInput;
using openfl::display::ShaderParameter;

constexpr double kLargest = 2048;  // largest bitmap width and height: a mistyped tempo can cause millions of steps

// What a worker thread needs to compute the waveform of a track.
struct Track {
  Ref<Bytes> samples, file;  // samples: decoded sound; file: content of the sound file, used if "samples" is null
  int channels, sampleRate;
  double length;
  TempoMap tempo;

  // Returns the bitmap's pixels. Red, green and blue of a pixel are the levels of three successive pixel rows of the
  // grid.
  std::vector<uint32_t> measure(size_t pixels) const {
    // Starts opaque black, so rows after the track's end, or a file that can't be decoded, show no
    // level.
    std::vector<uint32_t> picture(pixels, 0xFF000000);
    std::optional<lime::media::Samples> decoded;
    std::string error;
    if (!samples && !(decoded = lime::media::decodeSound(file->view(), error))) return picture;
    // This is only a view, so "decoded" must live until the loop is done.
    const std::string_view heard =
        samples ? samples->view()
                : std::string_view(reinterpret_cast<const char*>(decoded->data.data()), decoded->data.size());
    double start = tempo.timeAt(0);
    for (size_t row = 0; row < pixels * 3; ++row) {
      // Each row covers 1 / kSquare of a step. Its end becomes the next row's start, so the rows
      // cover the track without gaps even where the tempo changes.
      const double end = tempo.timeAt((row + 1) / kSquare);
      if (end > length) break;
      const int peak = AudioAnalyzer::peak(heard, channels, sampleRate, start, end);
      // Scales a peak of 0 to 32767 to 0 to 255, so 16384 becomes 127. The shift picks the
      // channel: row 4 belongs to pixel 1 and, as 4 % 3 is 1, goes to green. The channels start at
      // zero, so combining the bits is enough.
      picture[row / 3] |= static_cast<uint32_t>(std::min(peak * 255 / 32767, 255)) << (16 - row % 3 * 8);
      start = end;
    }
    return picture;
  }
};

}  // namespace

void CharterWaveformHandler::construct() {
  FlxBasic::construct();
  // Groups skip an object that doesn't exist, so this one is neither updated nor drawn.
  exists = false;
}

void CharterWaveformHandler::destroy() {
  clearWaveforms();
  FlxBasic::destroy();
}

int CharterWaveformHandler::get_ampSqrt() {
  // Returns the side of a nearly square bitmap that has one pixel for three amplitudes. For 30000
  // amplitudes that is 10000 pixels and a side of 100. Negative input counts as 0.
  return static_cast<int>(std::min(std::ceil(std::sqrt(std::floor(std::max(ampsNeeded, 0.0) / 3))), kLargest));
}

// Returns a black bitmap, which is filled when a worker thread has computed the waveform.
Ref<BitmapData> CharterWaveformHandler::generateData(const String& name, const Ref<FlxSound>& sound) {
  if (!sounds.exists(name)) sounds.set(name, sound);
  if (!analyzers.exists(name)) analyzers.set(name, make<AudioAnalyzer>(sound));
  const int width = std::max(ampSqrt.get(), 1);
  // The extra row makes room for the remainder of the division: 10000 pixels at width 100 give a
  // height of 101. With no amplitudes, the bitmap is 1 by 1, so its size is never zero.
  const int height = ampSqrt > 0 ? static_cast<int>(std::min(std::ceil(ampsNeeded / 3) / width + 1, kLargest)) : 1;
  Ref<BitmapData> data = make<BitmapData>(width, height, true, 0xFF000000);
  // Stored before the work starts, because the completion function compares the stored bitmap with
  // its own to see whether the result is still wanted.
  waveDatas.set(name, data);

  const Ref<lime::media::AudioBuffer> buffer = analyzers.get(name)->buffer;
  // Gathers everything the measurement needs beforehand, so the worker doesn't have to read the
  // chart or the sound object.
  Track track{buffer->data,     buffer->__srcVorbisFile ? buffer->__srcVorbisFile->source() : nullptr,
              buffer->channels, buffer->sampleRate,
              sound->length,    TempoMap::of(Charter::currentChart())};
  // Without samples or a file there is nothing to measure, and the bitmap stays black.
  if (!track.samples && !track.file) return data;
  const size_t pixels = static_cast<size_t>(width) * height;
  flixel::util::load(
      this, [track = std::move(track), pixels] { return track.measure(pixels); },
      [this, name, data](const std::vector<uint32_t>& picture) {
        uint32_t* const to = data->pixels();
        // The waveform may have been replaced or removed, and scripts can dispose of its bitmap or resize it.
        if (waveDatas.get(name) != data || !to || picture.size() != static_cast<size_t>(data->width) * data->height)
          return;
        std::copy(picture.begin(), picture.end(), to);
        data->markDirty();
      });
  return data;
}

Ref<CustomShader> CharterWaveformHandler::generateShader(const String& name, const Ref<FlxSound>& sound) {
  if (!waveDatas.exists(name)) generateData(name, sound);
  const Ref<BitmapData> data = waveDatas.get(name);
  auto shader = make<CustomShader>("engine/editorWaveforms"_s);
  const auto setParameter = [&](const String& uniform, const Array<Value>& value) {
    // A uniform that the shader doesn't have is skipped.
    if (auto parameter = shader->data->get<Ref<ShaderParameter>>(uniform)) parameter->value = value;
  };
  setParameter("waveformSize"_s, {data->width.get(), data->height.get()});
  // The shader refers to the bitmap itself, so the waveform appears when the pixels arrive and the
  // shader needn't be built again.
  if (auto texture = shader->data->get<Ref<ShaderInput>>("waveformTexture"_s)) texture->input = data;
  setParameter("textureRes"_s, {0, 0});
  setParameter("pixelOffset"_s, {0});
  setParameter("lowDetail"_s, {options::Options::charterLowDetailWaveforms});
  waveShaders.set(name, shader);
  return shader;
}

void CharterWaveformHandler::clearWaveform(const String& name) {
  // The name may have no bitmap yet. Otherwise its pixels are released before the entry is
  // removed.
  if (const Ref<BitmapData> data = waveDatas.get(name)) data->dispose();
  waveDatas.remove(name);
  waveShaders.remove(name);
  analyzers.remove(name);
  sounds.remove(name);
  waveformList.remove(name);
}

void CharterWaveformHandler::clearWaveforms() {
  for (const auto& [name, data] : waveDatas) data->dispose();
  waveDatas.clear();
  waveShaders.clear();
  analyzers.clear();
  sounds.clear();
  // Assigns a new array instead of emptying the old one, so code that still holds the old list
  // keeps its entries.
  waveformList = Array<String>::make();
}

}  // namespace jivo::editors::charter
