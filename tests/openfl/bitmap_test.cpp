// Pictures in memory and on the graphics card: both must agree.
#include <gtest/gtest.h>

#include <cstdint>

#include "lime/graphics/Image.h"
#include "openfl/Screen.h"
#include "openfl/display/BitmapData.h"
#include "openfl/display/BlendMode.h"
#include "openfl/filters/BlurFilter.h"
#include "openfl/geom/ColorTransform.h"
#include "openfl/geom/Matrix.h"
#include "openfl/geom/Rectangle.h"
#include "openfl/utils/ByteArray.h"

namespace openfl::display {
namespace {

using geom::Point;
using geom::Rectangle;

// Takes the colour unsigned so that literals such as 0xFF000000 need no cast at each call. The
// bitmap has an alpha channel.
Ref<BitmapData> plain(int width, int height, uint32_t color) {
  return make<BitmapData>(width, height, true, static_cast<int>(color));
}

// Unsigned again, so that a shift by 24 yields the alpha alone and not a sign-extended negative
// number.
uint32_t colorAt(const Ref<BitmapData>& bitmap, int x, int y) {
  return static_cast<uint32_t>(bitmap->getPixel32(x, y));
}

TEST(BitmapDataTest, KeepsWhatIsWritten) {
  const auto bitmap = plain(4, 3, 0x01020304);
  EXPECT_EQ(colorAt(bitmap, 3, 2), 0x01020304u);
  bitmap->setPixel(1, 1, 0xAABBCC);
  EXPECT_EQ(colorAt(bitmap, 1, 1), 0x01AABBCCu) << "alpha stays";
  // Column 4 and row -1 lie just outside the 4 x 3 pixels: writing there does nothing, and reading
  // there gives 0.
  bitmap->setPixel32(4, 0, -1);
  bitmap->setPixel32(0, -1, -1);
  EXPECT_EQ(colorAt(bitmap, 4, 0), 0u);
  // From -5 with a width of 7 the rectangle ends before column 2, and of its 100 rows only row 2
  // exists. So (1, 2) is filled and (2, 2) is not.
  bitmap->fillRect(make<Rectangle>(-5, 2, 7, 100), 0x10FFFFFF);
  EXPECT_EQ(colorAt(bitmap, 1, 2), 0x10FFFFFFu);
  EXPECT_EQ(colorAt(bitmap, 2, 2), 0x01020304u);

  // Without an alpha channel each pixel reads as opaque, whatever alpha was given to the
  // constructor or to setPixel32.
  const auto opaque = make<BitmapData>(2, 1, false, 0);
  opaque->setPixel32(1, 0, 0x00123456);
  EXPECT_EQ(colorAt(opaque, 0, 0), 0xFF000000u);
  EXPECT_EQ(colorAt(opaque, 1, 0), 0xFF123456u);

  // A disposed bitmap stays usable as an empty one: its width is 0, reads give 0 and fills do
  // nothing.
  bitmap->dispose();
  EXPECT_EQ(bitmap->width, 0);
  EXPECT_EQ(bitmap->getPixel32(0, 0), 0);
  bitmap->fillRect(make<Rectangle>(0, 0, 9, 9), -1);
  EXPECT_EQ(make<BitmapData>(-1, 5)->width, 1);
  EXPECT_EQ(make<BitmapData>(INT32_MAX, INT32_MAX)->height, 1);
}

TEST(BitmapDataTest, CopiesAreCutAtTheEdgesOfBoth) {
  const auto source = plain(4, 4, 0xFF000000);
  // Each pixel carries its own index, y * 4 + x, so the colour found in a target tells which
  // source pixel landed there.
  for (int i = 0; i < 16; ++i) source->setPixel32(i % 4, i / 4, static_cast<int>(0xFF000000 | i));
  struct Case {
    double x, y, width, height, toX, toY;
    int seenX, seenY;
    uint32_t color;
  };
  // In turn: source (1, 1), index 5, lands on (3, 3). A rectangle starting at -1 keeps its offset,
  // so source (0, 0) lands on (1, 1). A target of (-2, -1) cuts off two columns and a row, so (0,
  // 0) gets source (2, 1), index 6. A width of 90 is cut to the one column left, index 3.
  for (const Case& c : {Case{1, 1, 2, 2, 3, 3, 3, 3, 0xFF000005}, Case{-1, -1, 3, 3, 0, 0, 1, 1, 0xFF000000},
                        Case{0, 0, 4, 4, -2, -1, 0, 0, 0xFF000006}, Case{3, 0, 90, 1, 0, 0, 0, 0, 0xFF000003}}) {
    const auto target = plain(5, 5, 0);
    target->copyPixels(source, make<Rectangle>(c.x, c.y, c.width, c.height), make<Point>(c.toX, c.toY));
    EXPECT_EQ(colorAt(target, c.seenX, c.seenY), c.color) << c.x << " to " << c.toX;
  }
  // Source and target overlap. A plain copy from left to right would carry index 0 through the
  // whole row, whereas column 3 must get the old index 2.
  source->scroll(1, 0);  // onto itself
  EXPECT_EQ(colorAt(source, 3, 0), 0xFF000002u);

  // The mask's alpha scales that of the copied picture. At column 0 it is 0 and the blue stays. At
  // column 1 it is 0x80 * 0x80 / 255 = 0x40, so red becomes 0x40 and blue 0xFF - 0x40 = 0xBF.
  const auto under = plain(2, 1, 0xFF0000FF), over = plain(2, 1, 0x80FF0000), mask = plain(2, 1, 0);
  mask->setPixel32(1, 0, 0x80000000);
  under->copyPixels(over, over->rect, make<Point>(), mask, nullptr, true);
  EXPECT_EQ(colorAt(under, 0, 0), 0xFF0000FFu);
  EXPECT_EQ(colorAt(under, 1, 0), 0xFF4000BFu);
}

TEST(BitmapDataTest, FindsAndReplacesColors) {
  const auto bitmap = plain(4, 1, 0xFF000010);
  bitmap->setPixel32(2, 0, 0xFF000020);
  const struct {
    const char* operation;
    // The mask 0xFF leaves only blue to compare with 0x10: three pixels have 0x10 and one has
    // 0x20. An unknown operation matches nothing.
    int count;
  } cases[] = {{"<", 0}, {"<=", 3}, {">", 1}, {">=", 4}, {"==", 3}, {"!=", 1}, {"?", 0}};
  for (const auto& [operation, count] : cases) {
    const auto target = plain(4, 1, 0);
    EXPECT_EQ(target->threshold(bitmap, bitmap->rect, make<Point>(), operation, 0x10, 0x12345678, 0xFF), count)
        << operation;
  }
  const auto found = bitmap->getColorBoundsRect(-1, static_cast<int>(0xFF000020));
  EXPECT_EQ(found->x, 2);
  EXPECT_EQ(found->width, 1);
  bitmap->floodFill(0, 0, -1);
  EXPECT_EQ(colorAt(bitmap, 1, 0), 0xFFFFFFFFu);
  EXPECT_EQ(colorAt(bitmap, 3, 0), 0xFF000010u) << "another colour lies between";
  // Red is 255 * 0.5, rounded to 0x80; blue is 255 - 300, which stops at 0 instead of wrapping
  // round.
  bitmap->colorTransform(bitmap->rect, make<geom::ColorTransform>(0.5, 1, 1, 1, 0, 0, -300, 0));
  EXPECT_EQ(colorAt(bitmap, 0, 0), 0xFF80FF00u);
}

TEST(BitmapDataTest, HandsPixelsOverAndMeetsOthers) {
  auto bitmap = make<BitmapData>(4, 3, true, 0), other = make<BitmapData>(2, 2, true, 0);
  bitmap->setPixel32(2, 1, 0x80102030);
  other->setPixel32(1, 1, 0xFF204060);
  // Only columns 2 and 3 of row 1 remain, so getPixels gives two pixels of four bytes, alpha
  // first.
  const auto part = make<geom::Rectangle>(2.0, 1.0, 9.0, 1.0);  // cut at the edge
  const Ref<utils::ByteArrayData> bytes = bitmap->getPixels(part);
  EXPECT_EQ(bytes->toHex(), "8010203000000000");
  other->setPixels(other->rect, utils::ByteArray::fromBytes(Bytes::ofHex("000000000000000000000000ff204060")));
  EXPECT_EQ(colorAt(other, 1, 1), 0xFF204060);
  // Four pixels need 16 bytes, but these are the 8 taken from the other bitmap.
  EXPECT_ANY_THROW(other->setPixels(other->rect, bytes)) << "too few";

  const auto origin = make<geom::Point>(), aside = make<geom::Point>(1.0, 0.0);
  // The second object lies one column to the right, so its pixel (1, 1) meets (2, 1) here, the
  // only visible pixel of this bitmap. Its alpha is 0x80, so a threshold of 0x81 misses it. Points
  // and rectangles are not shifted by "aside": (2, 1) hits as it stands, and a rectangle of
  // columns 0 and 1 misses.
  const auto hits = [&](const Value& with, int threshold = 1) {
    return bitmap->hitTest(origin, threshold, with, aside, 1);
  };
  other->fillRect(nullptr, 0);
  other->setPixel32(1, 1, 0xFF204060);
  EXPECT_TRUE(hits(other));
  EXPECT_FALSE(hits(other, 0x81));
  EXPECT_FALSE(bitmap->hitTest(origin, 1, other, origin, 1));
  EXPECT_TRUE(hits(make<geom::Point>(2.0, 1.0)));
  EXPECT_FALSE(hits(make<geom::Rectangle>(0.0, 0.0, 2.0, 3.0)));

  // The factors count in 256ths, for red, green, blue and alpha. At (2, 1) red and alpha come
  // wholly from the other bitmap, green is the mean of 0x40 and 0x20, which is 0x30, and blue
  // keeps its 0x30.
  bitmap->merge(other, nullptr, aside, 256, 128, 0, 256);
  EXPECT_EQ(colorAt(bitmap, 2, 1), 0xFF203030);
}

class PictureTest : public ScreenTest {};

// Half transparent squares in every mode, turned and tinted, once in memory and once on the card.
TEST_F(PictureTest, MemoryAndCardDrawTheSame) {
  // The left half becomes opaque and the right half stays half transparent, so both kinds of
  // source pixel go through each mode.
  const auto stamp = plain(6, 6, 0x80FF8000);
  stamp->fillRect(make<Rectangle>(0, 0, 3, 6), 0xFF2080F0);
  const auto matrix = make<geom::Matrix>();
  matrix->rotate(0.5);
  matrix->scale(2, 1.5);
  matrix->translate(9, 4);
  const auto tint = make<geom::ColorTransform>(0.5, 1, 1, 0.8, 40, 0, -30, 0);
  for (int mode = 0; mode <= BlendMode::SUBTRACT; ++mode) {
    SCOPED_TRACE(BlendMode::toString(mode).str());
    // Opaque above and empty below, so that each mode also meets both kinds of background.
    const auto memory = plain(24, 24, 0);
    memory->fillRect(make<Rectangle>(0, 0, 24, 12), 0xFF60C030);
    const auto card = memory->clone();
    // Without its pixels in memory this copy has to be drawn on by the card, while the other is
    // drawn on in memory.
    card->disposeImage();
    EXPECT_FALSE(card->readable);
    for (const auto& target : {memory, card}) target->draw(stamp, matrix, tint, mode, make<Rectangle>(0, 0, 20, 24));
    // The pixels are read from a clone, so that the card's own bitmap stays unreadable for the
    // checks further down.
    const auto back = card->clone();
    int different = 0;
    for (int y = 0; y < 24; ++y) {
      for (int x = 0; x < 24; ++x) {
        const uint32_t one = colorAt(memory, x, y), two = colorAt(back, x, y);
        // Dividing by alpha magnifies rounding: at an alpha of 64, one step of a multiplied colour
        // becomes about 4. Hence the wider tolerance for colours at lower alpha.
        const uint32_t alpha = one >> 24;
        bool same = true;
        for (int shift = 0; shift < 32; shift += 8) {
          const int a = one >> shift & 255, b = two >> shift & 255;
          // Little alpha leaves little of the colour.
          same = same && std::abs(a - b) <= (shift == 24 || alpha > 200 ? 3 : 8);
        }
        different += !same;
      }
    }
    EXPECT_LE(different, 2) << "only where an edge runs through a pixel's middle";
    // Whoever asks for the pixels gets them, and may change them.
    EXPECT_FALSE(card->readable);
    // Writing one pixel must first fetch all the others from the card, or (0, 0) would lose its
    // background.
    card->setPixel32(1, 1, -1);
    EXPECT_EQ(colorAt(card, 0, 0), 0xFF60C030u);
    EXPECT_EQ(colorAt(card, 1, 1), 0xFFFFFFFFu);
  }
}

TEST_F(PictureTest, ChangesReachTheCard) {
  const auto bitmap = plain(8, 8, 0xFFFF0000);
  // Asks for the texture anew each time, since that is where changed pixels have to arrive.
  const auto draw = [&] {
    renderer->drawQuad({.texture = bitmap->texture()}, {}, {0, 0, 8, 8});
    return at(5, 5);
  };
  EXPECT_EQ(draw(), (Pixel{255, 0, 0, 255}));
  bitmap->setPixel32(5, 5, 0x8000FF00);
  // Without this the half transparent green would blend with the red of the first drawing.
  renderer->clear({0, 0, 0, 0});
  // The screen holds colours multiplied by alpha, so 0x8000FF00 shows as green 128, while the
  // bitmap still returns the full 0xFF.
  expectNear(draw(), {0, 128, 0, 128});
  EXPECT_EQ(at(4, 5), (Pixel{255, 0, 0, 255}));
  EXPECT_EQ(colorAt(bitmap, 5, 5), 0x8000FF00u);
}

// The square covers 8 to 12 in both directions, leaving room for the blur to stay inside the
// bitmap, so the sum of alpha must survive but for rounding. Columns 6 and 14 and row 14 are all 4
// away from the centre at 10 and must match. Column 2 is beyond the reach of two passes of width
// 4.
TEST_F(PictureTest, BlurSpreadsEvenlyAndLosesNothing) {
  const auto bitmap = plain(21, 21, 0);
  bitmap->fillRect(make<Rectangle>(8, 8, 5, 5), -1);
  const auto blurred = plain(21, 21, 0);
  blurred->applyFilter(bitmap, bitmap->rect, make<Point>(), make<filters::BlurFilter>(4, 4, 2));
  int sum = 0;
  for (int y = 0; y < 21; ++y)
    for (int x = 0; x < 21; ++x) sum += colorAt(blurred, x, y) >> 24;
  EXPECT_NEAR(sum, 25 * 255, 200);
  EXPECT_EQ(colorAt(blurred, 6, 10) >> 24, colorAt(blurred, 14, 10) >> 24);
  EXPECT_EQ(colorAt(blurred, 6, 10) >> 24, colorAt(blurred, 10, 14) >> 24);
  EXPECT_GT(colorAt(blurred, 6, 10) >> 24, 20u);
  EXPECT_EQ(colorAt(blurred, 2, 10) >> 24, 0u);
}

}  // namespace
}  // namespace openfl::display
