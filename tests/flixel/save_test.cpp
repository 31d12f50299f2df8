/*
 * Tests saving against real files: what comes back after a flush, how changes of several games are
 * merged, and what happens when a file is damaged or can't be written. A save is bound to a name,
 * its `data` is changed and flush() writes it; a second save bound to the same name then shows
 * what the file holds. When a save was bound matters, because flush() merges by what has changed
 * since then. The tests share one folder, which is emptied before each.
 */
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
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
  // Every call makes a new save that reads the file afresh, like another game being started.
  Ref<FlxSave> bound(const char* name = "options") {
    auto save = make<FlxSave>();
    save->bind(name, "Makers/Game");
    return save;
  }
  // What the file holds, in one line.
  std::string stored() {
    // Goes through bind and the writer again, so this is what a game would read, not the raw file.
    // Blanks inside texts are dropped too.
    int lost;
    std::string text = SavedText::write(bound()->data, lost);
    std::erase_if(text, [](char c) { return c == '\n' || c == ' '; });
    return text;
  }
  // Has to agree with what bind() makes of the folder and the names used in bound().
  static constexpr const char* kFile = "build/saved/Makers/Game/options.json";
};

TEST_F(SaveTest, EverythingComesBackAsItWas) {
  auto save = bound();
  // Enum keys need a map made for them. The lookup below uses a newly made USER("hard"), so such
  // keys must compare by content.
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
  // A record within itself would never end if it were simply followed.
  save->data.set("itself", save->data);
  EXPECT_TRUE(save->flush());
  Record read = bound()->data;
  // 1.0 must not come back as a whole number.
  EXPECT_TRUE(read["volume"].isFloat());
  EXPECT_EQ(read.get<double>("volume"), 1);
  EXPECT_EQ(read.get<Array<int>>("keys")[1], 13);
  // A field that is null is not the same as one that is missing.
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

// Both have read "before", when the first and then the second one writes.
TEST_F(SaveTest, TwoGamesKeepEachOthersChanges) {
  // Each game's text is compared with `before`, and only the differences go into the file. In "new
  // and removed ones" the first game drops a and adds c, the second adds d; its old a is no
  // change, so b, c and d remain. When both change the same name, the later writer wins.
  const struct {
    const char *what, *before, *first, *second, *after;
  } cases[] = {
      {"two names", "{'a':1,'b':1}", "{'a':2,'b':1}", "{'a':1,'b':2}", "{'a':2,'b':2}"},
      {"the same name", "{'a':1}", "{'a':2}", "{'a':3}", "{'a':3}"},
      {"new and removed ones", "{'a':1,'b':1}", "{'b':1,'c':1}", "{'a':1,'b':1,'d':null}", "{'b':1,'c':1,'d':null}"},
      {"what only one has changed", "{'a':1}", "{'a':2}", "{'a':1}", "{'a':2}"},
      {"a mod's own record", "{'mod':{'x':1,'y':1}}", "{'mod':{'x':2,'y':1}}", "{'mod':{'x':1,'y':2}}",
       "{'mod':{'x':2,'y':2}}"},
      {"a list is one thing", "{'a':[1,1]}", "{'a':[2,1]}", "{'a':[1,2]}", "{'a':[1,2]}"},
      {"maps", "{'m':{'$map':'Int','entries':[[1,1],[2,1]]}}", "{'m':{'$map':'Int','entries':[[1,5],[3,1]]}}",
       "{'m':{'$map':'Int','entries':[[1,1],[2,1],[4,1]]}}", "{'m':{'$map':'Int','entries':[[1,5],[3,1],[4,1]]}}"},
      {"a map of which all was removed", "{'m':{'$map':'Int','entries':[[1,1]]}}", "{}",
       "{'m':{'$map':'Int','entries':[[1,1],[2,1]]}}", "{'m':{'$map':'Int','entries':[[2,1]]}}"},
      {"names with a mark", "{'$$a':1,'b':1}", "{'$$a':2,'b':1}", "{'$$a':1,'b':2}", "{'$$a':2,'b':2}"},
  };
  // The table is written with single quotes for easier reading; the file needs double ones.
  const auto quoted = [](std::string text) {
    std::ranges::replace(text, '\'', '"');
    return text;
  };
  for (const auto& one : cases) {
    ASSERT_TRUE(files::write(kFile, quoted(one.before)));
    // Both have to be bound before either writes, or the second would already know the first one's
    // changes.
    Ref<FlxSave> first = bound(), second = bound();
    for (const auto& [game, text] : {std::pair(first, one.first), std::pair(second, one.second)}) {
      game->data = SavedText::read(quoted(text)).to<Record>();
      EXPECT_TRUE(game->flush());
    }
    EXPECT_EQ(stored(), quoted(one.after)) << one.what;
    // A further flush without new changes must not put the first game's old values back over the
    // second's.
    EXPECT_TRUE(first->flush());  // as it ends
    EXPECT_EQ(stored(), quoted(one.after)) << one.what;
  }
}

TEST_F(SaveTest, GamesThatWriteAtTheSameMomentWait) {
  constexpr int kGames = 3, kTimes = 10;
  std::vector<pid_t> games;
  for (int game = 0; game < kGames; ++game) {
    games.push_back(fork());
    // The parent goes on to start the next game; the rest of the loop body runs in the child.
    if (games.back() != 0) continue;
    bool saved = true;
    for (int i = 0; i < kTimes; ++i) {
      // Bound anew each time, so reading, merging and writing take turns with the other processes.
      auto save = bound();
      save->data.set("game" + Value(game).toString(), i);
      saved &= save->flush();
    }
    // Leaves at once, without running the parent's exit handlers and remaining tests in the child.
    std::_Exit(saved ? 0 : 1);
  }
  for (pid_t game : games) {
    // Starts at -1, so a failed wait counts as a failure too. 0 means a normal exit with all
    // flushes done.
    int status = -1;
    waitpid(game, &status, 0);
    EXPECT_EQ(status, 0);
  }
  const Record data = bound()->data;
  EXPECT_EQ(data.fields().length(), kGames);
  // The last round writes 9. A game that wrote over another's change would leave a name missing or
  // an older number.
  for (const String& name : data.fields()) EXPECT_EQ(data.get<int>(name), kTimes - 1) << name.str();
}

// What can't be read must not be written over with less.
TEST_F(SaveTest, AFileThatIsGoneOrDamagedMeanwhileIsWrittenWhole) {
  auto save = bound();
  save->data.set("volume", 1);
  ASSERT_TRUE(save->flush());
  // Empty, cut off in the middle, and readable but a list instead of a record. In all three cases
  // the whole data is written although nothing in it has changed.
  for (const char* content : {"", "{\"volume\": 0", "[]"}) {
    ASSERT_TRUE(files::write(kFile, content));
    EXPECT_TRUE(save->flush());
    EXPECT_EQ(stored(), "{\"volume\":1}") << content;
  }
  // The third damaged file has its own number, so the copies don't replace each other.
  EXPECT_EQ(files::readText(std::string(kFile) + ".damaged3"), "[]");
  std::filesystem::remove(kFile);
  // The file was removed behind the back of `files`, which may still remember it.
  files::invalidateCache();
  EXPECT_TRUE(save->flush());
  EXPECT_EQ(stored(), "{\"volume\":1}");
  // Bound before the erasing and without changes of its own, so its flush must not bring the
  // volume back.
  Ref<FlxSave> other = bound();
  EXPECT_TRUE(save->erase());
  EXPECT_TRUE(other->flush());
  EXPECT_EQ(stored(), "{}");
}

TEST_F(SaveTest, FailureIsToldOnce) {
  // Static, because the handler captures nothing. It is set again below, since the initial value
  // is given only once per process.
  static int told = 0;
  told = 0;
  FlxSave::onFailure = [](const String&) { ++told; };
  auto save = bound(), other = bound("save");
  EXPECT_TRUE(save->flush());  // another test's failure is over
  std::filesystem::remove(kFile);
  // A folder with the file's name makes the writing fail.
  std::filesystem::create_directories(kFile);  // where the file belongs
  for (const auto& one : {save, save, other}) one->data.set("a", 1);
  for (int i = 0; i < 3; ++i) EXPECT_FALSE(save->flush());
  EXPECT_FALSE(save->erase());
  EXPECT_EQ(save->data.get<int>("a"), 1);
  EXPECT_TRUE(other->flush());
  // Three failed flushes and a failed erase give a single message. A success in between, as below,
  // makes the next failure worth telling again.
  EXPECT_EQ(told, 1);
  std::filesystem::remove(kFile);
  EXPECT_TRUE(save->flush());
  std::filesystem::remove(kFile);
  std::filesystem::create_directories(kFile);
  EXPECT_FALSE(save->flush());
  EXPECT_EQ(told, 2) << "it had worked meanwhile";
  FlxSave::onFailure = nullptr;
}

TEST_F(SaveTest, ADamagedFileIsKept) {
  bound()->flush();
  const std::string file = kFile;
  ASSERT_TRUE(files::write(file, "{\"volume\": 0.4, "));
  auto save = make<FlxSave>();
  // Binding reports the damage, yet the save can be used, and the unreadable text is kept beside
  // the new file.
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
  // Lists nested 300 deep are more than the writer takes. The flush fails as a whole, and the file
  // keeps what it had.
  for (int i = 0; i < 300; ++i) deep = Value(Array<Value>{deep});
  save->data.set("deep", deep);
  EXPECT_FALSE(save->flush());
  EXPECT_EQ(bound()->data.get<int>("a"), 1);
  // A save that was never bound has nowhere to write.
  EXPECT_FALSE(make<FlxSave>()->flush());
}

TEST_F(SaveTest, NamesStayInTheFolder) {
  // Names that try to climb out, hold separators or look like a drive, with a folder name that
  // climbs as well.
  for (const char* name : {"../../escaped", "..", "a/b", "C:\\x"}) {
    auto save = make<FlxSave>();
    save->bind(name, "../up");
    EXPECT_TRUE(save->flush()) << name;
  }
  int inside = 0;
  for (auto& entry : std::filesystem::recursive_directory_iterator("build/saved")) inside += entry.is_regular_file();
  // One file for each of the four names. One that got out, or two that became the same file, would
  // make it fewer.
  EXPECT_EQ(inside, 4);
}

}  // namespace
}  // namespace flixel::util
