// Highscores: which results stay, and that they are there again.
#include "jivo/savedata/JivoSave.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "flixel/util/FlxSave.h"
#include "runtime/Files.h"

namespace jivo::savedata {
namespace {

using flixel::util::FlxSave;

// The scores live in static fields of JivoSave, so each test gets a new folder and the old state
// is put back afterwards. Otherwise one test would see the results of another.
class SavedataTest : public testing::Test {
 protected:
  SavedataTest() {
    // mkdtemp replaces the six X in this array, so it can't be a constant.
    char name[] = "/tmp/vantor-XXXXXX";
    FlxSave::folder = mkdtemp(name);
    bind();
  }
  ~SavedataTest() override {
    std::filesystem::remove_all(FlxSave::folder);
    FlxSave::folder = before_;
    JivoSave::save = nullptr;
    JivoSave::highscores.clear();
  }
  // Map and save are both new, so what is there afterwards can only have come from the file. The
  // save has to be bound before load() reads from it.
  void bind() {  // as a new start does
    JivoSave::highscores = Map<Ref<HighscoreEntry>, HighscoreRecord>::make();
    JivoSave::save = make<FlxSave>();
    JivoSave::save->bind("scores");
    JivoSave::load();
  }
  // "extra" is no field the scores know. It is there to show that such a value is kept, and that
  // 1.0 is still a float after it was read back.
  static HighscoreRecord result(int score) {
    return {{"score", score}, {"accuracy", 0.5}, {"date", "today"}, {"extra", 1.0}};
  }

 private:
  // Set before the body of the constructor runs, so it holds the folder from before the test.
  std::string before_ = FlxSave::folder;
};

TEST_F(SavedataTest, KeepsTheBestOfEachWayToPlay) {
  using enum HighscoreChange;
  // The same two changes in another order count as another way to play: reverse finds no record
  // although both has one.
  const Array<HighscoreChange> both{COpponentMode, CCoopMode}, reverse{CCoopMode, COpponentMode};
  EXPECT_TRUE(JivoSave::setSongHighscore("Song", "Hard", result(-5)));  // the first one, whatever it is
  // Equal isn't better, and the case of song and difficulty makes no difference.
  EXPECT_FALSE(JivoSave::setSongHighscore("song", "HARD", result(-5)));
  EXPECT_FALSE(JivoSave::setSongHighscore("song", "hard", {{"accuracy", 1.0}})) << "no score beats none";
  EXPECT_TRUE(JivoSave::setSongHighscore("song", "hard", result(10), both));
  // Compared with the -5 played without changes, not with the 10 above, which belongs to another
  // entry.
  EXPECT_TRUE(JivoSave::setSongHighscore("song", "hard", result(-4)));
  EXPECT_TRUE(JivoSave::setSongHighscore("a", "hard", result(3), {COpponentMode}));
  EXPECT_TRUE(JivoSave::setWeekHighscore("Week", "Hard", result(7)));
  // The first round looks at the scores in memory, the second at the same ones read back from the
  // file.
  for (int start = 0; start < 2; ++start) {
    EXPECT_EQ(JivoSave::getSongHighscore("SONG", "hard").score(), -4);
    EXPECT_EQ(JivoSave::getSongHighscore("song", "hard", both.copy()).score(), 10);
    EXPECT_TRUE(JivoSave::getSongHighscore("song", "hard", reverse).date().isNull());
    EXPECT_TRUE(JivoSave::getWeekHighscore("week", "hard")["extra"].isFloat());
    std::string order;
    for (const auto& [entry, record] : JivoSave::highscores) order += std::to_string(record.score()) + " ";
    EXPECT_EQ(order, "7 3 -4 10 ");
    bind();
  }
}

// One game plays, the other one was open before and ends later.
TEST_F(SavedataTest, TwoGamesKeepTheBetterScore) {
  JivoSave::setSongHighscore("old", "hard", result(1));
  JivoSave::setSongHighscore("both", "hard", result(10));
  // bind() puts a new map and a new save in place, so these still hold what the first game knew: 1
  // and 10.
  const auto scores = JivoSave::highscores;
  const auto save = JivoSave::save;
  const auto firstGame = [&] {
    JivoSave::highscores = scores;
    JivoSave::save = save;
  };
  bind();
  JivoSave::setSongHighscore("new", "hard", result(20));
  JivoSave::setSongHighscore("both", "hard", {{"score", 50}, {"misses", 0}, {"date", "today"}});
  firstGame();
  // In the first game's memory 40 beats 10, but the file already has 50 from the other game. The
  // 50 must stay, along with its own misses of 0.
  JivoSave::setSongHighscore("both", "hard", {{"score", 40}, {"misses", 3}, {"date", "today"}});
  // This write comes from a game that never saw "new", and its 20 has to survive it.
  JivoSave::setWeekHighscore("week", "hard", result(5));
  bind();
  std::string all;
  for (const auto& [entry, record] : JivoSave::highscores) all += std::to_string(record.score()) + " ";
  EXPECT_EQ(all, "5 50 20 1 ");
  EXPECT_EQ(JivoSave::getSongHighscore("both", "hard").misses(), 0);

  EXPECT_TRUE(JivoSave::reset());
  EXPECT_EQ(JivoSave::highscores.length(), 0);
  // The first game still remembers its scores from before the reset. Saving "late" must not bring
  // them back, so one entry is all that may be found.
  firstGame();
  JivoSave::setSongHighscore("late", "hard", result(2));
  bind();
  EXPECT_EQ(JivoSave::highscores.length(), 1) << "those that were removed came back";
}

// From a newer version, or of a mod: they hide none of the others, aren't taken for others, and stay in the file.
TEST_F(SavedataTest, ScoresOfAnUnknownKindAreLeftOut) {
  // One entry of the map as it stands in the file: a pair of key and record.
  const auto entry = [](const std::string& value, const std::string& arguments) {
    return R"([{"$enum": "jivo.savedata.HighscoreEntry", "value": ")" + value + R"(", "arguments": [)" + arguments +
           R"(]}, {"score": 7, "date": "today"}])";
  };
  const std::string file = FlxSave::folder + "/VantorEngine/scores.json";
  // Three entries can't be understood: an unknown kind, a week with one argument too many and an
  // unknown change. Only the last is a plain song, hence the length of 1.
  ASSERT_TRUE(files::write(
      file, R"({"highscores": {"$map": "Object", "entries": [)" + entry("HDuel", "1") + "," +
                entry("HWeekEntry", R"("week", "hard", 3)") + "," +
                entry("HSongEntry", R"("song", "hard", [{"$enum": "jivo.savedata.HighscoreChange", "value": "CFast",
                                       "arguments": []}])") +
                "," + entry("HSongEntry", R"("song", "hard", [])") + "]}}"));
  bind();
  EXPECT_EQ(JivoSave::highscores.length(), 1);
  EXPECT_EQ(JivoSave::getSongHighscore("song", "hard").score(), 7);
  // 8 beats 7, so the file is written anew, and the three that were left out must be in it again.
  JivoSave::setSongHighscore("song", "hard", result(8));
  const std::string text = files::readText(file).value_or("");
  for (const char* kept : {"HDuel", "CFast", "\"week\""}) EXPECT_NE(text.find(kept), std::string::npos) << text;
}

TEST_F(SavedataTest, DamagedScoresStayInTheFile) {
  // A text where the map should be. The next save moves it to "damaged" so that new scores can
  // take its place.
  JivoSave::save->data.set("highscores", "nonsense");
  JivoSave::save->flush();
  bind();
  EXPECT_TRUE(JivoSave::setWeekHighscore("week", "hard", result(7)));
  bind();
  EXPECT_EQ(JivoSave::getWeekHighscore("week", "hard").score(), 7);
  EXPECT_EQ(JivoSave::save->data["damaged"], Value("nonsense"));
}

}  // namespace
}  // namespace jivo::savedata
