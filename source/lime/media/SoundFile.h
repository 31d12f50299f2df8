// Ogg Vorbis and WAV files in memory, decoded whole. Plain bytes: any thread may do it.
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
  std::vector<uint8_t> data;  // signed 16 bit little endian
};
std::optional<Samples> decodeSound(std::string_view file, std::string& error);

}  // namespace lime::media
