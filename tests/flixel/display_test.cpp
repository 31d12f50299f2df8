// Fonts, filtered and turned frames, shapes, and sprites that change their picture.
#include "flixel/Game.h"
#include "flixel/addons/display/FlxNestedSprite.h"
#include "flixel/addons/display/FlxPieDial.h"
#include "flixel/addons/display/FlxSpriteAniRot.h"
#include "flixel/addons/display/shapes/FlxShape.h"
#include "flixel/addons/effects/FlxClothSprite.h"
#include "flixel/addons/effects/chainable/FlxEffectSprite.h"
#include "flixel/animation/FlxPrerotatedAnimation.h"
#include "flixel/graphics/atlas/FlxAtlas.h"
#include "flixel/graphics/frames/FlxAtlasFrames.h"
#include "flixel/graphics/frames/FlxFilterFrames.h"
#include "flixel/text/FlxBitmapText.h"
#include "openfl/filters/BitmapFilter.h"
#include "openfl/geom/Rectangle.h"

namespace flixel {
namespace {

using addons::effects::chainable::FlxEffectSprite;
using graphics::frames::FlxBitmapFont;
using openfl::display::BitmapData;
using openfl::geom::Rectangle;

struct DisplayTest : GameTest {
  DisplayTest() { start(make<FlxState>()); }
  // What of a picture isn't transparent: "x y width height".
  static std::string drawn(const Ref<BitmapData>& picture) {
    // The mask leaves the alpha alone, and false asks for the pixels that differ from 0: the box
    // around what has any alpha.
    Ref<Rectangle> box = picture->getColorBoundsRect(static_cast<int>(0xff000000), 0, false);
    char text[80];
    std::snprintf(text, sizeof text, "%g %g %g %g", double(box->x), double(box->y), double(box->width),
                  double(box->height));
    return text;
  }
};

TEST_F(DisplayTest, BitmapText) {
  // Each letter fills its cell of 4 x 6.
  auto sheet = make<BitmapData>(4 * 27, 6, true, -1);
  // The first cell belongs to the blank, so it must be empty.
  sheet->fillRect(make<Rectangle>(0, 0, 4, 6), 0);
  Ref<FlxBitmapFont> font =
      FlxBitmapFont::fromMonospace(sheet, " abcdefghijklmnopqrstuvwxyz", make<FlxBasePoint>(4, 6));
  auto text = make<FlxBitmapText>(0, 0, "ab cd", font);
  EXPECT_EQ(text->width, 20);
  EXPECT_EQ(text->height, 6);
  text->letterSpacing = 1;
  EXPECT_EQ(text->width, 24);
  text->text = "ab\nc";
  text->lineSpacing = 2;
  // The widest line, "ab", takes 4 + 1 + 4 = 9, so on the right c starts at 5. Its line starts at
  // y = 6 + 2 = 8; that is why pixel 1, 9 is empty and 6, 9 is drawn.
  text->alignment = "right";
  EXPECT_EQ(text->numLines, 2);
  EXPECT_EQ(text->height, 14);
  EXPECT_EQ(text->pixels->getPixel32(1, 9), 0);
  EXPECT_EQ(text->pixels->getPixel32(6, 9), -1);
  text->borderStyle = flixel::text::FlxTextBorderStyle::OUTLINE;
  EXPECT_EQ(text->width, 9) << "the border counts for nothing";
  EXPECT_EQ(drawn(text->pixels), "0 0 11 16");

  text->letterSpacing = 0;
  text->autoSize = false;
  // A line of 17 holds four letters of 4. By words, "aa bb" would need 20, hence three lines; by
  // letters the eight characters fill two. A word of nine letters is broken into 4, 4 and 1, and
  // an empty text still has one line.
  text->fieldWidth = 17;
  struct {
    const char* text;
    bool byWord;
    int lines;
  } cases[] = {
      {"aa bb cc", true, 3}, {"aa bb cc", false, 2}, {"aaaaaaaaa", true, 3}, {"", true, 1}, {"a b c d e f g", true, 4}};
  for (auto& c : cases) {
    text->text = c.text;
    text->wrapByWord = c.byWord;
    EXPECT_EQ(text->numLines, c.lines) << c.text;
  }
  EXPECT_GT(make<FlxBitmapText>(0, 0, "Hello")->width, 10) << "in the font that is always there";
}

TEST_F(DisplayTest, DescribedFonts) {
  auto sheet = make<BitmapData>(64, 32, true, -1);
  const char* xml =
      "<font><info face=\"x\" size=\"12\"/><common lineHeight=\"14\"/><chars><char id=\"65\" x=\"0\" y=\"0\" "
      "width=\"8\" height=\"10\" xoffset=\"1\" yoffset=\"2\" xadvance=\"9\"/><char id=\"66\" x=\"8\" y=\"0\" "
      "width=\"8\" height=\"10\" xadvance=\"9\"/></chars><kerning first=\"65\" second=\"66\" "
      "amount=\"-2\"/></font>";
  const char* plain =
      "info face=\"x\" size=12\ncommon lineHeight=14 base=3\nchar id=65 x=0 y=0 width=8 height=10 xoffset=1 "
      "yoffset=2 xadvance=9\nchar id=66 x=8 y=0 width=8 height=10 xadvance=9\nkerning first=65 second=66 "
      "amount=-2\n";
  for (const char* description : {xml, plain}) {
    Ref<FlxBitmapFont> font = FlxBitmapFont::fromAngelCode(sheet->clone(), description);
    EXPECT_EQ(font->lineHeight, 14);
    EXPECT_EQ(font->numLetters, 2);
    auto text = make<FlxBitmapText>(0, 0, "AB", font);
    // 9 + 9 for the two advances, less 2 for the kerning. A covers x 1 to 9 and y 2 to 12, B
    // covers x 7 to 15 and y 0 to 10; together that's 14 x 12 from 1, 0.
    EXPECT_EQ(text->textWidth, 16);
    EXPECT_EQ(drawn(text->pixels), "1 0 14 12");
  }
}

TEST_F(DisplayTest, PicturesTurnedInAdvance) {
  auto picture = make<BitmapData>(20, 10, true, -1);
  auto sprite = make<FlxSprite>();
  sprite->loadRotatedGraphic(picture, 4, -1, false, true);
  EXPECT_EQ(sprite->width, 20);
  // Four pictures stand 90 degrees apart and the nearest is taken: 100 gives 1, -90 counts as 270
  // and gives 3, and 350 wraps round to 0.
  for (auto [angle, index] : {std::pair(0.0, 0), std::pair(100.0, 1), std::pair(-90.0, 3), std::pair(350.0, 0)}) {
    sprite->angle = angle;
    sprite->update(0.02);
    EXPECT_EQ(sprite->animation->frameIndex, index) << angle;
  }
  sprite->angle = 90;
  sprite->update(0.02);
  // The diagonal of 20 x 10 is about 22.4, so a cell of 23 holds each turn. 10 x 20 in its middle
  // leaves 6.5 and 1.5, which land on the whole pixels 7 and 1.
  EXPECT_EQ(drawn(sprite->frame->paint()), "7 1 10 20") << "it stands upright in its cell of 23";

  auto stepping = make<addons::display::FlxSpriteAniRot>(picture, 4);
  stepping->angle = 30;
  EXPECT_DOUBLE_EQ(stepping->getScreenBounds()->width, 10) << "nearer to upright than to lying";
}

TEST_F(DisplayTest, ShapesKeepTheirPlace) {
  using namespace addons::display::shapes;
  const Record line{{"thickness", 4}, {"color", -1}};
  auto box = make<FlxShapeBox>(10.0, 10.0, 20.0, 30.0, line, -1);
  // Half of the line's 4 lies outside on each side, so 20 x 30 gives 24 x 34. The offset of 2
  // makes up for this, and width stays that of the shape.
  EXPECT_EQ(drawn(box->pixels), "0 0 24 34");
  EXPECT_EQ(box->offset->x, 2);
  box->shapeWidth = 40;
  EXPECT_EQ(drawn(box->pixels), "0 0 44 34");
  EXPECT_EQ(box->width, 40);
  auto ring = make<FlxShapeDonut>();
  ring->construct(0, 0, 20, 10);
  // The centre is in the hole; 20, 5 is 15 away from it, between the radii 10 and 20.
  EXPECT_EQ(ring->pixels->getPixel32(20, 20), 0);
  EXPECT_EQ(ring->pixels->getPixel32(20, 5), -1);
  auto stroke = make<FlxShapeLine>(0.0, 0.0, make<FlxBasePoint>(-10, 0), make<FlxBasePoint>(10, 0));
  EXPECT_EQ(stroke->offset->x, 11) << "from 10 to the left of its place";
  make<FlxShapeLightning>(0.0, 0.0, make<FlxBasePoint>(0, 0), make<FlxBasePoint>(100, 50))->draw();
  auto arrow = make<FlxShapeArrow>(0.0, 0.0, make<FlxBasePoint>(0, 0), make<FlxBasePoint>(20, 0));
  arrow->lineStyle = nullptr;
  EXPECT_EQ(arrow->pixels->getPixel32(22, 12), -1) << "its head has the default colour of lines";

  auto dial = make<addons::display::FlxPieDial>(0.0, 0.0, 10, -1, 8);
  // Two of the eight pieces, clockwise from the top: the upper right quarter is filled, the upper
  // left and the lower right aren't.
  dial->amount = 0.25;
  Ref<BitmapData> quarter = dial->frame->paint();
  EXPECT_EQ(quarter->getPixel32(14, 5), -1);
  EXPECT_EQ(quarter->getPixel32(5, 5), 0);
  EXPECT_EQ(quarter->getPixel32(14, 14), 0);
  dial = make<addons::display::FlxPieDial>(0.0, 0.0, 10, -1, 100);
  // Tries each step because of rounding: 0.29 * 100 is slightly less than 29 in a double and would
  // become 28 if cut off.
  for (int step = 0; step <= 100; ++step) {
    dial->amount = step / 100.0;
    EXPECT_EQ(dial->animation->frameIndex, step);
  }
}

TEST_F(DisplayTest, ChildrenGoWithTheirSprite) {
  using addons::display::FlxNestedSprite;
  auto parent = make<FlxNestedSprite>(100.0, 100.0), child = make<FlxNestedSprite>();
  parent->makeGraphic(20, 20);
  child->makeGraphic(10, 10);
  child->relativeX = 20;
  child->relativeY = 5;
  child->relativeAlpha = 0.5;
  parent->add(child);
  EXPECT_DOUBLE_EQ(child->x, 120);
  EXPECT_DOUBLE_EQ(child->y, 105);
  // The parent turns about its centre, 110, 110. The child's centre was 15 to the right of it and
  // is now 15 below, at 110, 125, so its corner is at 105, 120.
  parent->angle = 90;
  parent->alpha = 0.5;
  parent->update(0.02);
  EXPECT_NEAR(child->x, 105, 1e-9) << "below it now";
  EXPECT_NEAR(child->y, 120, 1e-9);
  EXPECT_DOUBLE_EQ(child->alpha, 0.25);
}

TEST_F(DisplayTest, EffectsChangeACopy) {
  using namespace addons::effects::chainable;
  auto target = make<FlxSprite>(5.0, 5.0);
  target->makeGraphic(10, 10, 0xffff0000);
  auto outline = make<FlxOutlineEffect>(FlxOutlineMode::NORMAL, -1, 2);
  auto wave = make<FlxWaveEffect>(FlxWaveMode::ALL, 3);
  auto sprite = make<FlxEffectSprite>(target, Array<Ref<IFlxEffect>>{outline, wave});
  sprite->update(0.1);
  sprite->draw();
  EXPECT_EQ(sprite->width, 10);
  // 10 + 2 * 2 + 2 * 3 = 20. The wave moves rows sideways, so x starts at -5 but y at -2, where
  // the outline begins.
  EXPECT_EQ(sprite->frame->frame->width, 20) << "2 and 3 on each side";
  EXPECT_EQ(sprite->frame->offset->x, -5);
  EXPECT_EQ(sprite->frame->offset->y, -2);
  EXPECT_EQ(target->pixels->getPixel32(0, 0), static_cast<int>(0xffff0000));
  wave->active = false;
  sprite->draw();
  EXPECT_EQ(sprite->pixels->getPixel32(0, 0), -1);
  EXPECT_EQ(sprite->pixels->getPixel32(2, 2), static_cast<int>(0xffff0000));
  outline->threshold = 0x80;
  target->pixels->fillRect(make<Rectangle>(0.0, 0.0, 10.0, 10.0), 0x40ff0000);
  sprite->draw();
  EXPECT_EQ(sprite->pixels->getPixel32(7, 7), 0x40ff0000) << "too faint for an outline, but still drawn";
  EXPECT_EQ(sprite->pixels->getPixel32(0, 0), 0);
  // Run for extreme or odd input: INT_MIN has no positive counterpart in int, and the trail
  // follows the very sprite it is applied to. The shift by 7 gives it a way to follow.
  for (Ref<IFlxEffect> effect : std::initializer_list<Ref<IFlxEffect>>{
           make<FlxGlitchEffect>(INT_MIN), make<FlxRainbowEffect>(), make<FlxTrailEffect>(sprite)}) {
    sprite->effects = {effect};
    sprite->update(0.1);
    sprite->x += 7;
    sprite->draw();
    EXPECT_TRUE(sprite->frame->frame->width >= 10);
  }
}

TEST_F(DisplayTest, AtlasTakesPicturesAsTheyCome) {
  auto atlas = make<graphics::atlas::FlxAtlas>("atlas", false, 1, false, 32, 256);
  for (int i = 0; i < 40; ++i) {
    // Each picture has a colour of its own, so the two opposite corners checked below show that
    // its frame has the right place and size.
    auto picture = make<BitmapData>(10 + i % 7, 8 + i % 3, true, static_cast<int>(0xff000000) + i);
    ASSERT_TRUE(atlas->addNode(picture, ("n" + std::to_string(i)).c_str())) << i;
  }
  Ref<graphics::frames::FlxAtlasFrames> frames = atlas->getAtlasFrames();
  EXPECT_EQ(frames->numFrames, 40);
  for (int i = 0; i < 40; ++i) {
    Ref<BitmapData> one = frames->frames[i]->paint();
    EXPECT_EQ(one->getPixel32(0, 0), static_cast<int>(0xff000000) + i);
    EXPECT_EQ(one->getPixel32(one->width - 1, one->height - 1), static_cast<int>(0xff000000) + i);
  }
  EXPECT_FALSE(atlas->addNode(make<BitmapData>(300, 4)));
  atlas->destroy();
}

TEST_F(DisplayTest, ClothHangsTogether) {
  auto cloth = make<addons::effects::FlxClothSprite>(50.0, 50.0, make<BitmapData>(40, 40, true, -1));
  for (int i = 0; i < 200; ++i) cloth->update(0.016);
  EXPECT_EQ(cloth->vertices[0], 0) << "pinned";
  // Vertices are pairs of x and y, so this is the y of point 24. After 3.2 seconds it must hang
  // near the picture's height of 40 and not have fallen on.
  const double bottom = cloth->vertices[2 * 24 + 1];
  EXPECT_GT(bottom, 39);
  EXPECT_LT(bottom, 60);
}

}  // namespace
}  // namespace flixel
