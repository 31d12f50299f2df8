// Compares what is on the screen with a picture that somebody has looked at.
#pragma once

#include <gtest/gtest.h>

#include <filesystem>

#include "lime/graphics/Codecs.h"
#include "lime/graphics/Image.h"
#include "openfl/renderer/Renderer.h"
#include "runtime/Files.h"

namespace openfl {

using lime::graphics::Image;

inline Ref<Image> screen(int width, int height) {
  lime::graphics::Pixels pixels{width, height, false, std::vector<uint8_t>(static_cast<size_t>(width) * height * 4)};
  renderer::Renderer::current()->readPixels(0, 0, width, height, pixels.data.data());
  for (size_t i = 0; i < pixels.data.size(); i += 4) std::swap(pixels.data[i], pixels.data[i + 2]);
  return lime::graphics::imageOf(std::move(pixels));
}

// The part of the pixels that differ. Letters are drawn a little differently by each version of the font library;
// all else may only round. What differs is marked in "marks", if given.
inline double difference(const Ref<Image>& a, const Ref<Image>& b, const Ref<Image>& marks = nullptr) {
  if (!a || !b || a->width != b->width || a->height != b->height) return 1;
  int far = 0;
  const int pixels = a->width * a->height;
  for (int i = 0; i < pixels; ++i) {
    int most = 0;
    for (int shift : {0, 8, 16})
      most = std::max(most, std::abs(static_cast<int>(a->pixels()[i] >> shift & 255) -
                                     static_cast<int>(b->pixels()[i] >> shift & 255)));
    far += most > 24;
    if (marks) marks->pixels()[i] = most > 24 ? 0xffff0000 : 0xff000000;
  }
  return static_cast<double>(far) / pixels;
}

// On a difference the picture and the marked differences lie in build/pictures. A picture that is missing there is
// no fault of the program: whoever has looked at the new one puts it in its place.
inline void expectPicture(const Ref<Image>& picture, const std::filesystem::path& expected) {
  Ref<Image> marks = make<Image>(nullptr, picture->width, picture->height, -1);
  const double part = difference(picture, Image::fromFile(expected.string()), marks);
  if (part < 0.005) return;
  const std::filesystem::path left = "build/pictures" / expected.filename();
  std::filesystem::create_directories(left.parent_path());
  files::write(left.string(), picture->encode()->view());
  files::write(left.string() + ".differs.png", marks->encode()->view());
  ADD_FAILURE() << expected << " looks different (" << 100 * part << " %): see " << left
                << " and .differs.png beside it";
}

}  // namespace openfl
