// PNG and JPEG codecs that use only plain bytes, so that any thread may call them. decodeImage() (Image.h) checks the
// size before it allocates memory: a tiny file may claim any size.
#pragma once

#include <cstdint>
#include <vector>

namespace lime::graphics {

constexpr uint64_t kMaxPixels = uint64_t(1) << 27;  // 512 MiB with 4 bytes per pixel

// Pixels are BGRA with straight alpha. The result is empty if encoding fails.
std::vector<uint8_t> encodePng(const uint8_t* pixels, int width, int height, bool transparent);
std::vector<uint8_t> encodeJpeg(const uint8_t* pixels, int width, int height, int quality);

}  // namespace lime::graphics
