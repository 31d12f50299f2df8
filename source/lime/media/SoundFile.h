// Decodes whole Ogg Vorbis and WAV files. Uses only plain bytes, so it may run on any thread.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lime::media {

struct Samples {
  int channels = 0;  // 1 or 2
  int sampleRate = 0;
  std::vector<uint8_t> data;  // 16-bit PCM, little endian
};
std::optional<Samples> decodeSound(std::string_view file, std::string& error);

}  // namespace lime::media
