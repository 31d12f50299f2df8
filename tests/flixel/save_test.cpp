#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>

#include "flixel/graphics/frames/FlxFrameCollectionType.h"
#include "flixel/text/FlxTextBorderStyle.h"
#include "flixel/util/FlxSave.h"
#include "runtime/Files.h"

namespace flixel::util {
namespace {

using graphics::frames::FlxFrameCollectionType;

struct SaveTest : testing::Test {
  SaveTest() {
    std::filesystem::remove_all("build/saved");
    FlxSave::folder = "build/saved";
  }
  Ref<FlxSave> bound(const char* name = "options") {
    auto save = make<FlxSave>();
    save->bind(name, "Makers/Game");
    return save;
  }
};

TEST_F(SaveTest, EverythingComesBackAsItWas) {
  auto save = bound();
  auto scores = Map<Ref<FlxFrameCollectionType>, Record>(make<MapObject>(MapObject::Keys::Enum));
  scores.set(FlxFrameCollectionType::USER("hard"), Record{{"score", 12}, {"date", Value()}});
  save->data = Record{{"volume", 1.0},
                      {"keys", Array<int>{65, 13}},
                      {"mod", Value()},
                      {"on", false},
                      {"name", "a \"quoted\"\n\xC3\xA9 text"},
                      {"scores", scores},
                      {"infinite", HUGE_VAL},
                      {"style", text::FlxTextBorderStyle::OUTLINE},
                      {"$odd", 1},
                      {"list", Array<Value>{Record{{"a", 1}}, Value()}},
                      {"numbers", Map<int, String>{{3, "three"}}}};
  save->data.set("gone", Value(save));  // an object can't be stored; the rest must be
  save->data.set("itself", save->data);
  EXPECT_TRUE(save->flush());
  Record read = bound()->data;
  EXPECT_TRUE(read["volume"].isFloat());
  EXPECT_EQ(read.get<double>("volume"), 1);
  EXPECT_EQ(read.get<Array<int>>("keys")[1], 13);
  EXPECT_TRUE(read.has("mod"));
  EXPECT_TRUE(read["mod"].isNull());
  EXPECT_TRUE(read["on"].isBool());
  EXPECT_EQ(read.get<String>("name"), "a \"quoted\"\n\xC3\xA9 text");
  auto highscores = read.get<Map<Ref<FlxFrameCollectionType>, Record>>("scores");
  EXPECT_EQ(highscores.get(FlxFrameCollectionType::USER("hard")).get<int>("score"), 12);
  EXPECT_EQ(read.get<double>("infinite"), HUGE_VAL);
  EXPECT_EQ(read.get<text::FlxTextBorderStyle>("style"), text::FlxTextBorderStyle::OUTLINE);
  EXPECT_EQ(read.get<int>("$odd"), 1);
  EXPECT_EQ(read.get<Array<Record>>("list")[0].get<int>("a"), 1);
  EXPECT_EQ((read.get<Map<int, String>>("numbers")).get(3), "three");
  EXPECT_EQ(read.fields()[0], "volume");  // in their order
}

TEST_F(SaveTest, ADamagedFileIsKept) {
  bound()->flush();
  const std::string file = "build/saved/Makers/Game/options.json";
  ASSERT_TRUE(files::write(file, "{\"volume\": 0.4, "));
  auto save = make<FlxSave>();
  EXPECT_FALSE(save->bind("options", "Makers/Game"));
  save->data.set("volume", 1);
  EXPECT_TRUE(save->flush());
  EXPECT_EQ(files::readText(file + ".damaged"), "{\"volume\": 0.4, ");
  EXPECT_EQ(bound()->data.get<int>("volume"), 1);
}

TEST_F(SaveTest, FailureIsToldAndKeepsTheOldFile) {
  auto save = bound();
  save->data.set("a", 1);
  EXPECT_TRUE(save->flush());
  Value deep;
  for (int i = 0; i < 300; ++i) deep = Value(Array<Value>{deep});
  save->data.set("deep", deep);
  EXPECT_FALSE(save->flush());
  EXPECT_EQ(bound()->data.get<int>("a"), 1);
  EXPECT_FALSE(make<FlxSave>()->flush());
}

TEST_F(SaveTest, NamesStayInTheFolder) {
  for (const char* name : {"../../escaped", "..", "a/b", "C:\\x"}) {
    auto save = make<FlxSave>();
    save->bind(name, "../up");
    EXPECT_TRUE(save->flush()) << name;
  }
  int inside = 0;
  for (auto& entry : std::filesystem::recursive_directory_iterator("build/saved")) inside += entry.is_regular_file();
  EXPECT_EQ(inside, 4);
}

}  // namespace
}  // namespace flixel::util
