/*
 * Turns a complete Ogg Vorbis or WAV file in memory into 16-bit samples. decodeSound() picks the
 * decoder by the file's first bytes; both decoders fill the same Samples and report failure only
 * by setting "error". The checks of channels, sample rate and size follow in one place, and a
 * sound is returned only if "error" is still empty after them.
 */
#include "lime/media/SoundFile.h"

#include <cmath>
#include <cstring>
#include <future>
#include <thread>

#include "lime/media/vorbis/Decoder.h"
#include "runtime/Bytes.h"

namespace lime::media {
namespace {

constexpr size_t kMaxSize = Bytes::kMaxLength;

// Decodes a long sound in parts, each on a thread of its own if one can be created: songs take most of the loading
// time, and Vorbis can be decoded from any position. Returns false if a part is incomplete.
bool decodeInParts(const vorbis::Decoder& file, std::vector<uint8_t>& data, size_t frameSize) {
  const size_t frames = data.size() / frameSize;
  const size_t count = std::clamp<size_t>(std::thread::hardware_concurrency(), 1, 8);
  std::vector<std::future<bool>> parts;
  for (size_t part = 0; part < count; ++part) {
    // A part ends where the next one starts, so rounding leaves no gap: 10 frames in 4 parts start
    // at 0, 2, 5 and 7. The bounds are captured by value because "part" changes while the threads
    // run.
    parts.push_back(std::async([&, from = frames * part / count, to = frames * (part + 1) / count] {
      vorbis::Decoder decoder(file);
      const size_t size = (to - from) * frameSize;
      return decoder.isOpen() && decoder.seek(static_cast<int64_t>(from)) == 0 &&
             decoder.read(data.data() + from * frameSize, size) == size;
    }));
  }
  // Stops at the first failed part, but the destructors of the futures still wait for running
  // threads, so none of them writes to "data" after the return.
  return std::all_of(parts.begin(), parts.end(), [](auto& part) { return part.get(); });
}

void decodeOgg(std::string_view file, Samples& sound, std::string& error) {
  vorbis::Decoder decoder(file);
  if (!decoder.isOpen()) {
    error = "no Ogg Vorbis stream, or a damaged one";
    return;
  }
  sound.channels = decoder.info()->channels;
  sound.sampleRate = static_cast<int>(decoder.info()->rate);
  size_t frameSize = 2 * static_cast<size_t>(sound.channels);
  // Decoded size in bytes according to the file, which is wrong if the file is damaged.
  auto told = static_cast<size_t>(std::max<int64_t>(decoder.total(), 0)) * frameSize;
  constexpr size_t kLong = 1 << 20;      // bytes, 6 s of music: longer sounds are decoded in parts
  constexpr size_t kMostPerByte = 1000;  // only silence compresses better
  // The told size is used only if a file of this length could hold it, which keeps a damaged one
  // from causing a huge allocation: 10,000 bytes may stand for 10,000,000 at most.
  if (told > kLong && told <= std::min(kMaxSize, file.size() * kMostPerByte) && decoder.isOneStream()) {
    sound.data.resize(told);
    if (decodeInParts(decoder, sound.data, frameSize)) return;
    // The loop below starts over from the first frame: the parts used decoders of their own, so
    // "decoder" hasn't moved.
    sound.data.clear();
  }
  constexpr size_t kBlock = 1 << 16;
  // The first read that doesn't fill its block ends the loop: 150,000 bytes arrive as 65,536,
  // 65,536 and 18,928. The second resize cuts off the part of the block that wasn't filled.
  for (size_t done = 0, got = kBlock; got == kBlock; done += got) {
    if (done + kBlock > kMaxSize) {
      error = "too long to be kept in memory";
      return;
    }
    sound.data.resize(done + kBlock);
    got = decoder.read(sound.data.data() + done, kBlock);
    sound.data.resize(done + got);
  }
}

// The bytes 0x44 0xAC give 0xAC44, which is 44100. The caller must make sure that "from" reaches
// that far.
uint32_t little(std::string_view from, size_t at, int bytes) {
  uint32_t value = 0;
  for (int i = 0; i < bytes; ++i) value |= uint32_t{static_cast<uint8_t>(from[at + i])} << 8 * i;
  return value;
}

int16_t sampleOf(std::string_view data, size_t at, int bytes, bool isFloat) {
  // 8-bit samples are unsigned, with silence at 128: 0 becomes -32768 and 255 becomes 32512.
  if (bytes == 1) return static_cast<int16_t>((static_cast<uint8_t>(data[at]) - 128) * 256);
  // Keeps the two highest bytes: a 24-bit sample is read from its second byte on.
  if (!isFloat) return static_cast<int16_t>(little(data, at + static_cast<size_t>(bytes) - 2, 2));
  uint32_t bits = little(data, at, 4);
  float value;
  std::memcpy(&value, &bits, 4);
  // NaN is replaced first, because clamp() would let it through and lrint() has no valid result
  // for it.
  return static_cast<int16_t>(std::lrint(std::clamp(std::isnan(value) ? 0.0f : value, -1.0f, 1.0f) * 32767));
}

void decodeWav(std::string_view file, Samples& sound, std::string& error) {
  uint32_t kind = 0, bytes = 0;
  // Chunks start after the 12 bytes of the RIFF header. "fmt " must come before "data", whose
  // samples are converted as soon as it is found.
  for (size_t at = 12; at + 8 <= file.size();) {
    std::string_view name = file.substr(at, 4);
    // Limits the size to the rest of the file, so a file that was cut off still gives the samples
    // it has.
    size_t size = std::min<size_t>(little(file, at + 4, 4), file.size() - at - 8);
    std::string_view chunk = file.substr(at + 8, size);
    // Chunks are padded to an even length: one of 5 bytes moves "at" by 14.
    at += 8 + size + size % 2;
    if (name == "fmt " && size >= 16) {
      kind = little(chunk, 0, 2);
      if (kind == 0xFFFE && size >= 26) kind = little(chunk, 24, 2);  // WAVE_FORMAT_EXTENSIBLE stores the kind here
      sound.channels = static_cast<int>(little(chunk, 2, 2));
      sound.sampleRate = static_cast<int>(little(chunk, 4, 4));
      bytes = little(chunk, 14, 2) / 8;
    } else if (name == "data") {
      bool isFloat = kind == 3 && bytes == 4;
      if (!isFloat && (kind != 1 || bytes < 1 || bytes > 4)) break;
      // Each sample becomes 2 bytes, hence half of kMaxSize. An incomplete last frame is dropped:
      // 7 stereo samples become 6.
      size_t count = std::min(size / bytes, kMaxSize / 2);
      if (sound.channels > 0) count -= count % static_cast<size_t>(sound.channels);
      sound.data.resize(count * 2);
      for (size_t i = 0; i < count; ++i) {
        int16_t sample = sampleOf(chunk, i * bytes, static_cast<int>(bytes), isFloat);
        std::memcpy(&sound.data[i * 2], &sample, 2);
      }
      return;
    }
  }
  error = "no WAV file with plain samples";
}

}  // namespace

std::optional<Samples> decodeSound(std::string_view file, std::string& error) {
  Samples sound;
  try {
    if (file.substr(0, 4) == "OggS")
      decodeOgg(file, sound, error);
    else if (file.size() >= 12 && file.substr(0, 4) == "RIFF" && file.substr(8, 4) == "WAVE")
      decodeWav(file, sound, error);
    else
      error = file.empty() ? "the file is empty" : "neither Ogg Vorbis nor WAV";
  } catch (const std::bad_alloc&) {
    // Also covers the threads of decodeInParts(), because get() rethrows their exceptions here.
    error = "out of memory";
  }
  // Each check needs an empty "error", so the first cause found is the one reported.
  if (error.empty() && (sound.channels < 1 || sound.channels > 2))
    error = std::to_string(sound.channels) + " channels, where only mono and stereo play";
  if (error.empty() && (sound.sampleRate < 1000 || sound.sampleRate > 384000))
    error = "absurd sample rate " + std::to_string(sound.sampleRate);
  if (error.empty() && sound.data.empty()) error = "no sound in it";
  if (!error.empty()) return {};
  return sound;
}

}  // namespace lime::media
