// PNG and JPEG over plain bytes. Sizes are checked before anything is allocated: a header of a few
// bytes may claim any.
#pragma once

#include <cstdint>
#include <vector>

namespace lime::graphics {

// Pixels are BGRA with straight alpha. Empty when it fails.
std::vector<uint8_t> encodePng(const uint8_t* pixels, int width, int height, bool transparent);
std::vector<uint8_t> encodeJpeg(const uint8_t* pixels, int width, int height, int quality);

}  // namespace lime::graphics
