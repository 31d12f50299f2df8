// The helpers behind every menu and data file.
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "flixel/FlxG.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "runtime/Bytes.h"
#include "runtime/Files.h"
#include "runtime/Math.h"

namespace jivo::backend::utils {
namespace {

// 1024 bytes are still shown as bytes, because the unit changes only above that, and TB is the
// last unit. Minutes do not turn into hours: 3725 s are 62:05. A run needs three neighbours to
// become a range, so 1,2 stays as it is. A wanted nullptr asks for a null text, not an empty one.
TEST(CoolUtil, ShowsNumbersAsTexts) {
  struct {
    String got;
    const char* wanted;
  } cases[] = {
      {CoolUtil::getSizeString(0), "0.00B"},
      {CoolUtil::getSizeString(1024), "1024.00B"},
      {CoolUtil::getSizeString(1025), "1.00KB"},
      {CoolUtil::getSizeString(1536), "1.50KB"},
      {CoolUtil::getSizeString(0x1p51), "2048.00TB"},
      {CoolUtil::timeToStr(0), "00:00.000"},
      {CoolUtil::timeToStr(65432.9), "01:05.432"},
      {CoolUtil::timeToStr(3725000), "62:05.000"},
      {CoolUtil::addZeros("1234", 2), "1234"},
      {CoolUtil::addEndZeros("5", 3), "500"},
      {CoolUtil::formatNumberRange({0, 1, 2, 3, 7, 6, 5, 9}), "0..3,7..5,9"},
      {CoolUtil::formatNumberRange({1, 2, 5}, ", "), "1,2, 5"},
      {CoolUtil::formatNumberRange({1, 1, 3, 2}), "1,1,3,2"},
      {CoolUtil::formatNumberRange(Array<int>::make()), ""},
      {CoolUtil::keyToString({}), "---"},
      {CoolUtil::keyToString(-1), "---"},
      {CoolUtil::keyToString(52), "4"},
      {CoolUtil::keyToString(105), "#9"},
      {CoolUtil::keyToString(38), "↑"},
      {CoolUtil::keyToString(65), "A"},
      {CoolUtil::keyToString(246), "Ö"},
      {CoolUtil::keyToString(5), nullptr},
      {CoolUtil::getFilename("assets\\songs/x/Inst.ogg"), "Inst"},
      {CoolUtil::getFilename("a.b.c"), "a.b"},
      {CoolUtil::removeIP("no 1234567 to 10.0.0.12:80 or 1.1.1.1"), "no 1234567 to [Your IP]:80 or 1.1.1.1"},
  };
  for (auto& c : cases) EXPECT_EQ(c.got, c.wanted);
}

TEST(CoolUtil, ReadsRangesOfNumbers) {
  struct {
    const char *text, *numbers;
  } cases[] = {
      {"0..3, 7..5,9", "[0,1,2,3,7,6,5,9]"},
      {"3..3", "[3]"},
      {"a, 4, ..6, 5..", "[4]"},
      {"", "[]"},
      {"1,0..2000000000", "[1]"},
      {"-2147483648..2147483647", "[]"},
  };
  // Halves of ranges and words are dropped without spoiling their neighbours, and so is a range
  // that is far too long. In the last row the distance between the ends does not fit into a signed
  // 32-bit number, so the check on length has to hold despite that.
  for (auto& c : cases) EXPECT_EQ(Value(CoolUtil::parseNumberRange(c.text)).toString(), c.numbers) << c.text;
  // The upper end comes first and is left out; with the ends swapped nothing remains.
  EXPECT_EQ(Value(CoolUtil::numberArray(5, 2)).toString(), "[2,3,4]");
  EXPECT_EQ(CoolUtil::numberArray(2, 5).length(), 0);
}

TEST(CoolUtil, KnowsWhatIsMissing) {
  EXPECT_EQ(CoolUtil::getDefault(Math::NaN, 5), Value(5));
  EXPECT_EQ(CoolUtil::getDefault(0, 5), Value(0));
  EXPECT_EQ(CoolUtil::getDefault("", 5), Value(""));
  EXPECT_TRUE(CoolUtil::isNotNull("NaN") && !CoolUtil::isNotNull(nullptr) && !CoolUtil::isNotNull(Math::NaN));
  Record song{{"bpm", 0}, {"name", nullptr}};
  // A 0 counts as present and stays, whereas null is replaced, both in the result and in the
  // record itself.
  EXPECT_EQ(CoolUtil::setFieldDefault(song, "bpm", 100), Value(0));
  EXPECT_EQ(CoolUtil::setFieldDefault(song, "name", "x"), Value("x"));
  EXPECT_EQ(song.get<String>("name"), "x");
  EXPECT_THROW(CoolUtil::parseJson("no/such.json"), Thrown);
  EXPECT_EQ(CoolUtil::getMacroAbstractClass("flixel.util.FlxColor"), Class::byName("flixel.util.FlxColor_HSC"));
  // Two null classes would also be equal, so the line above proves nothing without this one.
  EXPECT_TRUE(CoolUtil::getMacroAbstractClass("flixel.util.FlxColor") && !CoolUtil::getMacroAbstractClass("x"));
}

TEST(CoolUtil, MixesNumbersAndColours) {
  const int black = 0xFF000000, white = -1;
  EXPECT_EQ(CoolUtil::quantize(1.13, 4), 1.25);
  EXPECT_EQ(CoolUtil::floorInt(-2.5), -3);
  EXPECT_EQ(CoolUtil::floorInt(-3), -3);
  // Half the time of a frame at 60 per second, so factors are halved: 0.5 becomes 0.25, and 10
  // moves to 12.5 instead of 15. A true as the fourth argument of lerpColor turns that off, hence
  // 0x3F without it and 0x7F with it.
  flixel::FlxG::elapsed = 1 / 120.0;
  EXPECT_EQ(CoolUtil::fpsLerp(10, 20, 0.5), 12.5);
  EXPECT_EQ(CoolUtil::getFPSRatio(-1), 0);
  EXPECT_EQ(CoolUtil::getFPSRatio(9), 1);
  EXPECT_EQ(CoolUtil::lerpColor(black, white, 0.5), static_cast<int>(0xFF3F3F3F));
  EXPECT_EQ(CoolUtil::lerpColor(black, white, 0.5, true), static_cast<int>(0xFF7F7F7F));
  EXPECT_EQ(CoolUtil::lerpColor(black, white, 7, true), white);
  struct {
    Value value;
    Null<int> color;
  } cases[] = {
      {Array<Value>{255, 128.9, 0}, static_cast<int>(0xFFFF8000)},
      {Array<Value>{300, -5, 10, 128}, static_cast<int>(0x80FF000A)},
      {Array<Value>{"x", 255}, static_cast<int>(0xFF00FF00)},
      {4294967295.0, white},
      {"#FF0000", static_cast<int>(0xFFFF0000)},
      {"no colour", {}},
      {true, {}},
      {nullptr, {}},
  };
  // Channels are cut to whole numbers and held between 0 and 255, so 128.9 gives 0x80 and 300
  // gives 0xFF. An unreadable or missing colour channel counts as 0, a missing alpha as 255. What
  // is no colour at all gives null instead of black.
  for (auto& c : cases) EXPECT_EQ(CoolUtil::getColorFromDynamic(c.value), c.color) << c.value;
  EXPECT_EQ(CoolUtil::flxeaseFromString("quad", "In")(0.5), Value(0.25));
  EXPECT_EQ(CoolUtil::flxeaseFromString("linear", "In")(0.5), Value(0.5));
  EXPECT_FALSE(CoolUtil::flxeaseFromString("quad", ""));
}

TEST(CoolUtil, ChangesArraysInPlace) {
  Array<Value> numbers{1, 2, 1};
  EXPECT_EQ(CoolUtil::indexOfFromLast(numbers, 1.0), 2);
  // Pushing an array onto itself must stop at its old length, here 3, or it would grow for ever.
  EXPECT_EQ(Value(CoolUtil::pushGroup(numbers, numbers)).toString(), "[1,2,1,1,2,1]");
  EXPECT_EQ(CoolUtil::last(numbers), Value(1));
  EXPECT_EQ(CoolUtil::clear(numbers), numbers);
  EXPECT_TRUE(numbers.isEmpty() && CoolUtil::last(numbers).isNull());
}

TEST(CoolUtil, SavesFilesAndClearsFolders) {
  char name[] = "/tmp/vantor-cool-XXXXXX";
  const std::string folder = mkdtemp(name);
  auto at = [&](const char* path) { return String(folder + "/" + path); };
  EXPECT_TRUE(CoolUtil::safeSaveFile(at("out/new/a.json"), "é", false));
  EXPECT_TRUE(CoolUtil::safeSaveFile(at("out/new/b"), Bytes::ofHex("00ff"), false));
  EXPECT_EQ(files::readText(folder + "/out/new/a.json"), "é");
  EXPECT_EQ(files::readText(folder + "/out/new/b"), std::string("\0\xff", 2));
  int errors = system::Logs::errorCount();
  // b is a file, so no folder can be made in its place. The failure comes back as false with one
  // error logged.
  EXPECT_FALSE(CoolUtil::safeSaveFile(at("out/new/b/c"), "x", false));
  EXPECT_EQ(system::Logs::errorCount(), errors + 1);

  CoolUtil::addMissingFolders(at("keep/deep"));
  CoolUtil::safeSaveFile(at("keep/mine"), "x");
  std::filesystem::create_directory_symlink(folder + "/keep", folder + "/out/link");
  // The folder itself stays and loses its contents. The link goes too, but what it points to, deep
  // and mine, must survive.
  CoolUtil::deleteFolder(at("out"));
  EXPECT_TRUE(files::isFolder(folder + "/out") && files::list(folder + "/out").empty());
  EXPECT_EQ(files::list(folder + "/keep").size(), 2u);
  CoolUtil::deleteFolder(at("none"));
  CoolUtil::deleteFolder("");  // and not the folder that we are in
  EXPECT_TRUE(files::isFile("CMakeLists.txt"));
  std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace jivo::backend::utils
