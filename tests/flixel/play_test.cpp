/*
 * Checks the small helpers that games build on, without starting a game: easing curves, random
 * numbers, colours, the state of a single input and the names of keys. Most tests compare fixed
 * inputs with worked-out results, many of them at the limits, such as empty ranges, unreadable
 * texts or division by 0. The random tests use fixed seeds, so they give the same result on each
 * run.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "flixel/input/FlxBaseKeyList.h"
#include "flixel/input/keyboard/FlxKey.h"
#include "flixel/math/FlxRandom.h"
#include "flixel/tweens/FlxEase.h"
#include "flixel/util/FlxColor.h"
#include "runtime/Reflect.h"

using flixel::input::FlxInput;
using flixel::input::FlxInputState;
using flixel::input::keyboard::FlxKey;
using flixel::math::FlxRandom;
using flixel::tweens::FlxEase;
using flixel::util::FlxColor;

// Turns a missing colour into 0x12345678, which lets a table expect "none" like a colour.
// Unsigned, because colours with a full alpha are negative as int.
static uint32_t bits(Null<int> color) { return static_cast<uint32_t>(color.value_or(0x12345678)); }

// A curve that misses its ends makes things jump when a tween is over.
TEST(Ease, CurvesJoinTheirEndsAndTheirHalves) {
  // The curves are found by reflection, so a new one is tested without being listed here; only the
  // count below has to be raised.
  Value curves(Class::byName("flixel.tweens.FlxEase"));
  int count = 0;
  for (const String& name : Class::byName("flixel.tweens.FlxEase")->staticNames()) {
    Function ease = Reflect::field(curves, name).to<Function>();
    EXPECT_NEAR(ease(0.0).toFloat(), 0, 1e-3) << name.str();
    EXPECT_NEAR(ease(1.0).toFloat(), 1, 1e-3) << name.str();
    // Curves made of two halves must meet in the middle, so the values just before and after 0.5
    // are compared.
    EXPECT_NEAR(ease(0.4999999).toFloat(), ease(0.5000001).toFloat(), 1e-3) << name.str();
    ++count;
  }
  EXPECT_EQ(count, 37);
  EXPECT_DOUBLE_EQ(FlxEase::cubeOut(0.25), std::pow(0.25 - 1, 3) + 1);
  EXPECT_DOUBLE_EQ(FlxEase::quadInOut(0.75), 1 - 2 * 0.25 * 0.25);
  EXPECT_DOUBLE_EQ(FlxEase::quintInOut(0.75), (std::pow(1.5 - 2, 5) + 2) / 2);
  EXPECT_TRUE(Reflect::field(curves, "noSuchCurve").isNull());
}

TEST(Random, SameSeedSameNumbers) {
  auto a = make<FlxRandom>(77), b = make<FlxRandom>(77);
  for (int i = 0; i < 100; ++i) EXPECT_EQ(a->int_(-5, 5), b->int_(-5, 5));
  // The seed taken between two draws is all that's needed to repeat the next one.
  int seed = a->currentSeed;
  double next = a->float_();
  a->currentSeed = seed;
  EXPECT_EQ(a->float_(), next);
}

TEST(Random, RangesIncludeBothEnds) {
  auto random = make<FlxRandom>(1);
  // Indexed by the value itself, so place 0 stays unused.
  std::vector<int> seen(4);
  for (int i = 0; i < 4000; ++i) {
    int value = random->int_(1, 3);
    ASSERT_TRUE(value >= 1 && value <= 3);
    ++seen[value];
    double part = random->float_(0.1, 0.2);
    // Unlike the whole numbers, fractions stay below their upper end.
    ASSERT_TRUE(part >= 0.1 && part < 0.2);
  }
  // 4000 draws over three values make about 1333 each. The allowance of 150 is some five standard
  // deviations.
  for (int value = 1; value <= 3; ++value) EXPECT_NEAR(seen[value], 1333, 150);
  EXPECT_EQ(random->int_(1, 3, {1, 3}), 2);
  EXPECT_EQ(random->int_(1, 3, {1, 2, 3}), 1);                 // nothing is left
  for (int i = 0; i < 100; ++i) ASSERT_GE(random->int_(), 0);  // the widest range doesn't overflow
  EXPECT_EQ(random->weightedPick({0, 5, 0}), 1);
  EXPECT_TRUE(random->getObject(Array<Value>::make()).isNull());
}

TEST(Color, TextsAndNames) {
  // 0x12345678 stands for no result, as `bits` makes it. Six digits get a full alpha, blanks
  // around a name and its case don't matter, and the short "#FFF" isn't read.
  struct {
    const char* text;
    uint32_t color;
  } cases[] = {{"#FF0000", 0xffff0000},   {" red ", 0xffff0000}, {"0x80FF0000", 0x80ff0000},
               {"#9C35D5", 0xff9c35d5},   {"Lime", 0xff00ff00},  {"#FFF", 0x12345678},
               {"no colour", 0x12345678}, {"", 0x12345678},      {"#GG0000", 0x12345678}};
  for (auto& c : cases) EXPECT_EQ(bits(FlxColor::fromString(c.text)), c.color) << c.text;
  // Names are looked up in lower case, so "Mine" finds this. The table is shared, hence the
  // removal afterwards.
  FlxColor::colorLookup.set("mine", 5);
  EXPECT_EQ(FlxColor::fromString("Mine"), 5);
  FlxColor::colorLookup.remove("mine");
  EXPECT_EQ(FlxColor(0x80010203).toHexString(), "0x80010203");
  EXPECT_EQ(FlxColor(0x8001020a).toWebString(), "#01020A");
}

TEST(Color, Arithmetic) {
  // fromRGB limits 300 to 255, while fromRGBFast keeps the low byte: 300 is 0x12c, which leaves
  // 0x2c. Half way from 0 to 255 is 127.5, cut to 0x7f.
  struct {
    const char* what;
    int color;
    uint32_t expected;
  } cases[] = {
      {"clamped", FlxColor::fromRGB(300, -5, 128), 0xffff0080},
      {"low bytes", FlxColor::fromRGBFast(300, 0, 0), 0xff2c0000},
      {"add", FlxColor::add(FlxColor::GRAY, FlxColor::GRAY), 0xffffffff},
      {"subtract", FlxColor::subtract(FlxColor::BLACK, FlxColor::WHITE), 0xff000000},
      {"divide by 0", FlxColor::divide(FlxColor::WHITE, FlxColor::BLACK), 0xff000000},
      {"red", FlxColor::fromHSB(360, 1, 1), 0xffff0000},
      {"none from -60 on", FlxColor::fromHSB(-120, 1, 1), 0},
      {"half way", FlxColor::interpolate(0xff000000, 0xffffffff), 0xff7f7f7f},
      {"lighter", FlxColor(0xff800000).getLightened(1), 0xffffffff},
      {"darker", FlxColor(0x40ff0000).getDarkened(1), 0x40000000},
  };
  for (auto& c : cases) EXPECT_EQ(bits(c.color), c.expected) << c.what;
  for (int color : {0xff336699, 0xffffffff, 0xff000000, 0xff102030}) {
    FlxColor c = color;
    // Rounding on the way to HSB and back may cost one step.
    EXPECT_NEAR(FlxColor(FlxColor::fromHSB(c.hue(), c.saturation(), c.brightness())).green(), c.green(), 1);
  }
  EXPECT_EQ(FlxColor::gradient(0, -1, 0).length(), 0);
  EXPECT_EQ(FlxColor::gradient(5, 9, 1)[0], 5);
}

// Fast players release a key before the frame that would see it pressed.
TEST(Input, ShortTapsAreSeen) {
  auto key = make<FlxInput>(1);
  // An update has to come before the look, as it is what moves the state on.
  auto states = [&] {
    key->update();
    return key->current;
  };
  // Both happen before an update, so the press is shown first and the release one update later.
  key->press();
  key->release();
  EXPECT_EQ(states(), FlxInputState::JUST_PRESSED);
  EXPECT_TRUE(key->pressed);
  EXPECT_EQ(states(), FlxInputState::JUST_RELEASED);
  EXPECT_EQ(states(), FlxInputState::RELEASED);
  key->press();
  EXPECT_EQ(states(), FlxInputState::JUST_PRESSED);
  key->press();  // repeats of the keyboard
  EXPECT_EQ(states(), FlxInputState::PRESSED);
  key->release();
  key->press();
  EXPECT_EQ(states(), FlxInputState::JUST_PRESSED);  // hit again within one frame
}

TEST(Input, KeysHaveNames) {
  EXPECT_EQ(FlxKey::toStringMap.get(FlxKey::SCROLL_LOCK), "SCROLL_LOCK");
  EXPECT_TRUE(FlxKey::toStringMap.get(999).isNull());
  EXPECT_EQ(FlxKey::fromString("numpadzero"), 96);
  EXPECT_EQ(FlxKey::fromString("nothing"), FlxKey::NONE);
}
