// The two kinds of PNG that nearly all sprites are: 8 bits a channel, with or without alpha, rows in
// order. Such a file is unpacked in one piece, several times as fast as the general way can be.
#pragma once

#include <string_view>

namespace lime::graphics {

struct Pixels;

// False for every other kind, and for anything damaged: then the general way has the last word.
bool decodePlainPng(std::string_view file, Pixels& image);

}  // namespace lime::graphics
