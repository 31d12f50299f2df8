/*
 * Encodes small pictures, decodes them again and compares pixels, then feeds the decoder damaged,
 * oversized and unsupported files. Good input has to come back as it was, or close to it for JPEG;
 * bad input has to give null or a reason in words. Random damage uses fixed seeds, so failures
 * repeat.
 */
#include "lime/graphics/Image.h"

#include <gtest/gtest.h>

#include <random>

using lime::graphics::Image;
using namespace std::string_literals;

namespace {

// Slopes and noise, so that the encoder uses all its ways to store a row.
Ref<Image> sample(bool transparent = true) {
  Ref<Image> image = make<Image>(nullptr, 64, 48);
  for (uint32_t y = 0; y < 48; ++y)
    for (uint32_t x = 0; x < 64; ++x) {
      // Rows 0 to 15 slope both ways, rows 16 to 31 have one color each, and the rest is noise.
      // The results stay below 1 << 24, which leaves the top byte free for alpha. Column 0 gets
      // alpha 0, and its color has to survive all the same.
      uint32_t color = y < 16 ? x * 0x030201 + y * 0x020304 : y < 32 ? y * 0x050301 : (x + y * 64) * 2654435761u >> 8;
      image->pixels()[y * 64 + x] = color | (transparent ? x * 4 : 255) << 24;
    }
  image->buffer->transparent = transparent;
  return image;
}

TEST(Image, PngKeepsEveryPixel) {
  World::Lock lock;
  for (bool transparent : {true, false}) {
    Ref<Image> image = sample(transparent);
    Ref<Image> read = Image::fromBytes(image->encode("png"));
    ASSERT_TRUE(read);
    EXPECT_EQ(read->data->compare(image->data), 0);
    EXPECT_EQ(read->transparent, transparent);
  }
}

TEST(Image, ReadsPalettes) {
  World::Lock lock;
  Ref<Image> image = Image::fromBase64(
      "iVBORw0KGgoAAAANSUhEUgAAAAIAAAACCAMAAABFaP0WAAAADFBMVEX/AAAA/wAAAP8JCQlccX6GAAAABHRSTlP/gP"
      "8AH4eGmQAAAA5JREFUeNpjYGBkYGIGAAARAAeDymRkAAAAAElFTkSuQmCC");
  ASSERT_TRUE(image);
  // Pixels are 0xAARRGGBB, so the second one is green at half alpha and the last is fully
  // transparent with its color kept.
  const uint32_t expected[] = {0xFFFF0000, 0x8000FF00, 0xFF0000FF, 0x00090909};
  for (int i = 0; i < 4; ++i) EXPECT_EQ(image->pixels()[i], expected[i]) << i;
}

TEST(Image, JpegStaysClose) {
  World::Lock lock;
  Ref<Image> read = Image::fromBytes(make<Image>(nullptr, 100, 30, 0xFF3060C0)->encode("jpg"));
  ASSERT_TRUE(read);
  EXPECT_EQ(read->width, 100);
  EXPECT_FALSE(read->transparent);
  for (int shift = 0; shift < 32; shift += 8)
    EXPECT_NEAR(read->pixels()[1234] >> shift & 255, 0xFF3060C0 >> shift & 255, 4);
}

// A file of some kilobytes can ask for the work of minutes.
TEST(Image, JpegComesInSoManyScans) {
  const auto file = [](int scans) {
    std::string all = "\xFF\xD8\xFF\xDB"s + "\0\x43\0"s + std::string(64, '\xFF') +
                      "\xFF\xC2\0\x0B\x08\0\x08\0\x08\x01\x01\x11\0"s + "\xFF\xC4\0\x14\0\x01"s +
                      std::string(15, '\0') + "\x02\xFF\xDA\0\x08\x01\x01\0\0\0\0\x5F"s + "\xFF\xC4\0\x14\x10\x01"s +
                      std::string(16, '\0');
    // A scan takes 11 bytes here, so 6000 of them make a file of only 66 kB, although the picture
    // is 8 x 8. Ten scans are still accepted.
    for (int i = 0; i < scans; ++i) all += "\xFF\xDA\0\x08\x01\x01\0\x01\x3F\0\x7F"s;
    return all + "\xFF\xD9";
  };
  std::string error;
  EXPECT_TRUE(lime::graphics::decodeImage(file(10), error)) << error;
  EXPECT_FALSE(lime::graphics::decodeImage(file(6000), error));
  EXPECT_EQ(error, "too many scans");
}

// Whatever stands in a file: a picture of some size, or null.
TEST(Image, SurvivesDamagedFiles) {
  World::Lock lock;
  std::mt19937 random(1);
  for (const char* format : {"png", "jpg"}) {
    Ref<Bytes> file = sample()->encode(format);
    for (int i = 0; i < 300; ++i) {
      Ref<Bytes> damaged = file->sub(0, i % 2 ? file->get_length() : static_cast<int>(random() % file->get_length()));
      // The length is checked because a cut may leave nothing, and the modulo below would then
      // divide by zero.
      for (int j = 0; damaged->get_length() > 0 && j < i % 5; ++j)
        damaged->set(static_cast<int>(random() % damaged->get_length()), static_cast<int>(random()));
      Ref<Image> read = Image::fromBytes(damaged);
      EXPECT_TRUE(!read || read->width * read->height * 4 == read->data->length);
    }
  }
}

TEST(Image, SaysWhatIsWrongSoThatItsPainterKnowsWhatToDo) {
  World::Lock lock;
  std::string wide(sample()->encode("png")->view()), error;
  // PNG keeps the width in bytes 16 to 19, highest first. 64 is 0x40 in the last one, so this
  // makes it 0x4E40, which is 20032.
  wide[18] = 0x4E;
  EXPECT_FALSE(lime::graphics::decodeImage(wide, error));
  EXPECT_EQ(error.substr(0, 57), "it is 20032 x 48 pixels large, where 16384 a side and 134");
  std::string printed = "\xFF\xD8\xFF\xC0\0\x14\x08\0\x08\0\x08\4"s, scan = "\xFF\xDA\0\x0E\4"s;
  // Lists four color components in the header and again in the scan. The error has to name CMYK,
  // so that the reader learns what to convert.
  for (char part = 1; part < 5; ++part) {
    printed += {part, 0x11, 0};
    scan += {part, 0};
  }
  EXPECT_FALSE(lime::graphics::decodeImage(printed + scan + "\0\x3F\0"s, error));
  EXPECT_NE(error.find("CMYK"), error.npos) << error;
}

TEST(Image, RefusesAbsurdSizesBeforeAllocating) {
  World::Lock lock;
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
