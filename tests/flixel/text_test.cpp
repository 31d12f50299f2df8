/*
 * Checks texts, typed texts and bars by their sizes, ranges and actual pixels. Changes to a text
 * are collected and take effect when its size or pixels are asked for, so the tests alternate
 * between changing and measuring. Sizes are compared with each other instead of with fixed
 * numbers, because those depend on the font. Typed texts and bars are moved by calling their
 * update() directly.
 */
#include <cmath>

#include "flixel/Game.h"
#include "flixel/addons/display/FlxBackdrop.h"
#include "flixel/addons/text/FlxTypeText.h"
#include "flixel/text/FlxText.h"
#include "flixel/ui/FlxBar.h"
#include "openfl/text/TextField.h"
#include "runtime/Reflect.h"

namespace flixel {
namespace {

using addons::text::FlxTypeText;
using openfl::display::BitmapData;
using text::FlxTextBorderStyle;
using text::FlxTextFormat;
using text::FlxTextFormatMarkerPair;

struct TextTest : GameTest {
  // How many pixels have exactly this colour.
  static int count(const Ref<FlxText>& text, uint32_t color) {
    Ref<BitmapData> picture = text->pixels;
    // Alpha is compared too, so the smoothed edges of letters don't count. Reading pixels also
    // brings a changed text up to date.
    return static_cast<int>(std::count(picture->pixels(), picture->pixels() + picture->width * picture->height, color));
  }
};

TEST_F(TextTest, SizesAreRightAtOnce) {
  auto text = make<FlxText>(0.0, 0.0, 0.0, "wide", 16);
  double narrow = text->width, height = text->height;
  text->text = "wide and wider";
  EXPECT_GT(text->width, narrow * 2);
  EXPECT_EQ(text->frameWidth, text->width);
  EXPECT_EQ(text->fieldWidth, text->width);
  EXPECT_EQ(text->height, height);
  EXPECT_FALSE(Reflect::getProperty(text, "graphic"_s).isNull()) << "scripts may ask before it is drawn";
  // A fixed width wraps the words, so the text grows taller. A width that isn't positive, as
  // below, lets it follow the text on one line again.
  text->fieldWidth = 60;
  EXPECT_EQ(text->width, 60);
  EXPECT_GT(text->height, height * 1.5);
  text->fieldWidth = -16;
  EXPECT_EQ(text->height, height);
  text->size = 32;
  EXPECT_GT(text->height, height * 1.7);
  text->text = nullptr;
  EXPECT_EQ(text->text, "");
  // The owner's hit box and pivot survive another drawing.
  text->text = "box";
  text->scale->set(2, 2);
  text->updateHitbox();
  double doubled = text->width;
  // A new colour means a new drawing, which must not set the doubled hit box back to the picture's
  // size.
  text->color = 0xff0000;
  text->drawFrame();
  EXPECT_EQ(text->width, doubled);
}

TEST_F(TextTest, FormatsFollowTheirRangesAndChanges) {
  auto text = make<FlxText>(0.0, 0.0, 0.0, "", 40);
  auto red = make<FlxTextFormat>(0xff0000), green = make<FlxTextFormat>(0x00ff00);
  text->addFormat(red, 2, 4);  // before there is any text
  text->text = "MMMM";
  int white = count(text, 0xffffffff);
  EXPECT_GT(white, 50);
  EXPECT_GT(count(text, 0xffff0000), 50);
  red->format->color = 0x0000ff;  // shows at the next drawing
  EXPECT_GT(count(text, 0xff0000ff), 50);
  EXPECT_EQ(count(text, 0xffff0000), 0);
  // The range is changed in place, past any setter. The fourth letter falls out of it and turns
  // white again.
  text->_formatRanges[0]->range.set("end", 3);
  EXPECT_GT(count(text, 0xffffffff), white);
  // The second removal finds nothing and must do no harm.
  text->addFormat(green, 0, 1)->removeFormat(red)->removeFormat(red);
  EXPECT_EQ(count(text, 0xff0000ff), 0);
  EXPECT_GT(count(text, 0xff00ff00), 50);
  text->clearFormats();
  EXPECT_EQ(count(text, 0xff00ff00), 0);
}

TEST_F(TextTest, Markup) {
  auto red = make<FlxTextFormat>(0xff0000), green = make<FlxTextFormat>(0x00ff00);
  Array<Ref<FlxTextFormatMarkerPair>> rules{make<FlxTextFormatMarkerPair>(red, "*"),
                                            make<FlxTextFormatMarkerPair>(green, "{g}")};
  // Ranges count in the text without its markers: in "a b c" the b is 2-3 and the c is 4-5. A
  // marker without a partner stays as text, so "*a* b*" keeps its last star.
  struct {
    const char *input, *shown, *ranges;
  } cases[] = {{"a *b* {g}c{g}", "a b c", "2-3 4-5 "},
               {"*{g}both{g}*", "both", "0-4 0-4 "},
               {"5 * 3", "5 * 3", ""},
               {"*a* b*", "a b*", "0-1 "},
               {"", "", ""}};
  auto text = make<FlxText>();
  for (auto& c : cases) {
    // The same text serves all the cases, so ranges of the one before must be gone.
    text->applyMarkup(c.input, rules);
    EXPECT_EQ(text->text, c.shown);
    std::string ranges;
    for (auto range : text->_formatRanges)
      ranges += (range->range["start"].toString() + "-" + range->range["end"].toString() + " ").str();
    EXPECT_EQ(ranges, c.ranges) << c.input;
  }
}

TEST_F(TextTest, BordersLieUnderTheText) {
  auto text = make<FlxText>(0.0, 0.0, 0.0, "M", 40);
  double width = text->width;
  int plain = count(text, 0xffffffff);
  text->setBorderStyle(FlxTextBorderStyle::OUTLINE, 0xff0000ff, 6);
  // The same number of white pixels means that the border covers no part of the letters.
  EXPECT_EQ(count(text, 0xffffffff), plain);
  EXPECT_GT(count(text, 0xff0000ff), 200);
  EXPECT_EQ(text->width, width);                // the border is no part of the size
  EXPECT_GT(text->get_pixels()->width, width);  // but is drawn to its edge
  // Half transparent, so copies blended over each other would come out denser and fail the exact
  // comparison.
  text->setBorderStyle(FlxTextBorderStyle::OUTLINE_FAST, 0x800000ff, 2);
  EXPECT_GT(count(text, 0x800000ff), 50);  // even where the copies overlap
  text->setBorderStyle(FlxTextBorderStyle::SHADOW, 0xff0000ff, 1);
  int near = count(text, 0xff0000ff);
  // Changes the point itself and calls nothing on the text, which has to notice at the next
  // drawing.
  text->shadowOffset->set(4, 4);
  EXPECT_GT(count(text, 0xff0000ff), near) << "seen without a word";
  text->borderStyle = FlxTextBorderStyle::NONE;
  EXPECT_EQ(text->get_pixels()->width, width);
}

TEST_F(TextTest, TypingTakesItsTime) {
  start(make<FlxState>());
  auto text = make<FlxTypeText>(0.0, 0.0, 0, "typed", 16);
  int done = 0;
  EXPECT_EQ(text->text, "");
  text->start(0.1);
  text->completeCallback = [&] { ++done; };  // set afterwards, must count all the same
  // At 0.1 s a letter, 0.25 s is enough for two.
  text->update(0.25);
  EXPECT_EQ(text->text, "ty");
  text->skip();
  // A skip is carried out by the next update, which also tells the end once.
  EXPECT_EQ(done, 0);
  text->update(0.01);
  EXPECT_EQ(text->text, "typed");
  EXPECT_EQ(done, 1);
  text->skip();
  text->update(1);
  EXPECT_EQ(done, 1);
  // An empty text has nothing to type and is complete at its first update, not inside start().
  text->resetText("");
  text->start(0.1, true);
  EXPECT_EQ(done, 1);
  text->update(0.01);
  EXPECT_EQ(done, 2);
}

TEST_F(TextTest, BarsFollowTheirObject) {
  start(make<FlxState>());
  auto player = make<FlxSprite>();
  player->health = 0.5;
  auto bar =
      make<ui::FlxBar>(0.0, 0.0, ui::FlxBarFillDirection::RIGHT_TO_LEFT, 202, 14, Value(player), "health", 0.0, 2.0);
  // Health 0.5 in a range of 0 to 2 is 25 percent. A quarter of 202 is 50.5, shown as 50 whole
  // pixels, and filling from the right starts the clip at 202 - 50 = 152.
  EXPECT_DOUBLE_EQ(bar->percent, 25);
  EXPECT_EQ(bar->_front->clipRect->width, 50);
  EXPECT_EQ(bar->_front->clipRect->x, 152);
  player->health = 9;
  bar->update(0);
  EXPECT_DOUBLE_EQ(bar->percent, 100);
  EXPECT_EQ(bar->max, 2);
  bar->setRange(0, 0);  // nothing is divided by 0
  EXPECT_FALSE(std::isnan(bar->percent));
  int empty = 0;
  auto free = make<ui::FlxBar>();
  free->setCallbacks([&] { ++empty; }, {});
  free->value = 50;
  // The value is held at 0, which reports empty. Setting 0 afterwards changes nothing and must not
  // report again.
  free->value = -4;
  free->value = 0;
  EXPECT_EQ(empty, 1);
}

}  // namespace
}  // namespace flixel
