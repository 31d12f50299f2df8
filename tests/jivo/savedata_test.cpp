// Highscores: which results stay, and that they are there again.
#include "jivo/savedata/JivoSave.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "flixel/util/FlxSave.h"
#include "runtime/Files.h"

namespace jivo::savedata {
namespace {

using flixel::util::FlxSave;

class SavedataTest : public testing::Test {
 protected:
  SavedataTest() {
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
  void bind() {  // as a new start does
    JivoSave::highscores = Map<Ref<HighscoreEntry>, HighscoreRecord>::make();
    JivoSave::save = make<FlxSave>();
    JivoSave::save->bind("scores");
    JivoSave::load();
  }
  static HighscoreRecord result(int score) {
    return {{"score", score}, {"accuracy", 0.5}, {"date", "today"}, {"extra", 1.0}};
  }

 private:
  std::string before_ = FlxSave::folder;
};

TEST_F(SavedataTest, KeepsTheBestOfEachWayToPlay) {
  using enum HighscoreChange;
  const Array<HighscoreChange> both{COpponentMode, CCoopMode}, reverse{CCoopMode, COpponentMode};
  EXPECT_TRUE(JivoSave::setSongHighscore("Song", "Hard", result(-5)));  // the first one, whatever it is
  EXPECT_FALSE(JivoSave::setSongHighscore("song", "HARD", result(-5)));
  EXPECT_FALSE(JivoSave::setSongHighscore("song", "hard", {{"accuracy", 1.0}})) << "no score beats none";
  EXPECT_TRUE(JivoSave::setSongHighscore("song", "hard", result(10), both));
  EXPECT_TRUE(JivoSave::setSongHighscore("song", "hard", result(-4)));
  EXPECT_TRUE(JivoSave::setSongHighscore("a", "hard", result(3), {COpponentMode}));
  EXPECT_TRUE(JivoSave::setWeekHighscore("Week", "Hard", result(7)));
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

TEST_F(SavedataTest, DamagedScoresStayInTheFile) {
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
