/*
 * Reads a real font, checks its measures, then reads damaged copies of it. Damaged data may give
 * null or a font, but a font that was read has to render letters without a crash.
 */
#include "lime/text/Font.h"

#include <ft2build.h>
#include <gtest/gtest.h>
#include FT_FREETYPE_H

#include <random>

#include "lime/utils/Bytes.h"

using lime::text::Font;

namespace {

TEST(Font, TellsItsMeasuresAndSurvivesDamage) {
  World::Lock lock;
  Ref<Bytes> file = lime::utils::Bytes::fromFile("/usr/share/fonts/truetype/dejavu/DejaVuSansMono.ttf");
  ASSERT_TRUE(file);
  Ref<Font> font = Font::fromBytes(file);
  ASSERT_TRUE(font);
  EXPECT_EQ(font->name, "DejaVu Sans Mono");
  EXPECT_GT(font->ascender, 0);
  EXPECT_LT(font->descender, 0);
  EXPECT_EQ(font->unitsPerEM, 2048);

  // A fixed seed gives the same damage in every run, so a failure can be repeated. Odd rounds keep
  // the full length, even ones cut the file short.
  std::mt19937 random(3);
  for (int i = 0; i < 60; ++i) {
    Ref<Bytes> damaged = file->sub(0, i % 2 ? file->length : static_cast<int>(random() % file->get_length()));
    for (int j = 0; j < 200; ++j) damaged->set(static_cast<int>(random() % damaged->get_length()), i);
    Ref<Font> read = Font::fromBytes(damaged);
    if (!read) continue;
    FT_Set_Pixel_Sizes(read->face(), 0, 20);
    for (FT_ULong letter = 'A'; letter < 'Z'; ++letter) FT_Load_Char(read->face(), letter, FT_LOAD_RENDER);
  }
  EXPECT_FALSE(Font::fromFile("/no/such/font.ttf"));
}

}  // namespace
