// Fast decoder for the kinds of PNG that nearly all sprites use: 8 bits per channel, with or without alpha, not
// interlaced. It decompresses the whole file at once, which is several times as fast as libpng.
#pragma once

#include <string_view>

namespace lime::graphics {

struct Pixels;

// Returns false for other kinds of PNG and for damaged files: libpng then decodes them or reports the error.
bool decodePlainPng(std::string_view file, Pixels& image);

}  // namespace lime::graphics
