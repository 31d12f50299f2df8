#include "lime/graphics/Image.h"

#include <gtest/gtest.h>

#include <random>

using lime::graphics::Image;

namespace {

Ref<Image> sample() {
  Ref<Image> image = make<Image>(nullptr, 64, 48);
  for (int i = 0; i < 64 * 48; ++i)
    image->pixels()[i] = static_cast<uint32_t>(i % 64 * 4) << 24 | static_cast<uint32_t>(i * 2654435761u >> 8);
  return image;
}

TEST(Image, PngKeepsEveryPixel) {
  World::Inside inside;
  Ref<Image> image = sample();
  Ref<Image> read = Image::fromBytes(image->encode("png"));
  ASSERT_TRUE(read);
  EXPECT_EQ(read->data->compare(image->data), 0);
  EXPECT_TRUE(read->transparent);
}

TEST(Image, JpegStaysClose) {
  World::Inside inside;
  Ref<Image> read = Image::fromBytes(make<Image>(nullptr, 100, 30, static_cast<int>(0xFF3060C0))->encode("jpg"));
  ASSERT_TRUE(read);
  EXPECT_EQ(read->width, 100);
  EXPECT_FALSE(read->transparent);
  for (int shift = 0; shift < 32; shift += 8)
    EXPECT_NEAR(read->pixels()[1234] >> shift & 255, 0xFF3060C0 >> shift & 255, 4);
}

// Whatever stands in a file: a picture of some size, or null.
TEST(Image, SurvivesDamagedFiles) {
  World::Inside inside;
  std::mt19937 random(1);
  for (const char* format : {"png", "jpg"}) {
    Ref<Bytes> file = sample()->encode(format);
    for (int i = 0; i < 300; ++i) {
      Ref<Bytes> damaged = file->sub(0, i % 2 ? file->get_length() : static_cast<int>(random() % file->get_length()));
      for (int j = 0; damaged->get_length() > 0 && j < i % 5; ++j)
        damaged->set(static_cast<int>(random() % damaged->get_length()), static_cast<int>(random()));
      Ref<Image> read = Image::fromBytes(damaged);
      EXPECT_TRUE(!read || read->width * read->height * 4 == read->data->length);
    }
  }
}

TEST(Image, RefusesAbsurdSizesBeforeAllocating) {
  World::Inside inside;
  Ref<Bytes> png = sample()->encode("png");
  for (int width : {0x10, 0x7FFF}) {  // 4096 x 48 with the data of 64 x 48, and wider than any texture
    Ref<Bytes> lying = png->sub(0, png->length);
    lying->set(18, width);
    EXPECT_FALSE(Image::fromBytes(lying));
  }
  EXPECT_FALSE(Image::fromBytes(Bytes::ofString("GIF89a")));
  EXPECT_FALSE(Image::fromBytes(Bytes::alloc(0)));
  EXPECT_FALSE(Image::fromFile("/no/such/file.png"));
  EXPECT_FALSE(Image::fromFile("/tmp"));
}

}  // namespace
