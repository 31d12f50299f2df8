// The song list by keys.
#include "jivo/Screen.h"
#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/menus/FreeplayState.h"
#include "jivo/menus/ui/Alphabet.h"

namespace jivo::menus {
namespace {

using flixel::FlxG;
using flixel::sound::FlxSound;
using ui::Alphabet;

class FreeplayTest : public ScreenTest {
 protected:
  static int sounds() {
    int playing = 0;
    for (const Ref<FlxSound>& sound : FlxG::sound->list->members.as<Ref<FlxSound>>())
      playing += sound && sound->playing;
    return playing;
  }
};

TEST_F(FreeplayTest, EveryKeyIsAnsweredInItsFrameAndHeardBehindTheCurtain) {
  Ref<FreeplayState> list = open(make<FreeplayState>());
  const struct {
    int key, selected, difficulty, mode;
  } steps[] = {
      {SDLK_DOWN, 1, 1, 0}, {SDLK_RIGHT, 1, 2, 0}, {SDLK_RIGHT, 1, 0, 0}, {SDLK_TAB, 1, 0, 1}, {SDLK_UP, 0, 0, 1}};
  for (const auto& step : steps) {
    FlxG::sound->destroy(true);
    hold(step.key);
    frame();
    EXPECT_EQ(list->curSelected, step.selected);
    EXPECT_EQ(list->curDifficulty, step.difficulty);
    EXPECT_EQ(list->curCoopMode, step.mode);
    EXPECT_EQ(sounds(), 1);
    release(step.key);
    frame();
  }
  FlxG::sound->destroy(true);
  press(SDLK_BACKSPACE);
  ASSERT_TRUE(backend::MusicBeatTransition::isLeaving());
  frames(2);
  EXPECT_EQ(sounds(), 1);
}

TEST_F(FreeplayTest, RowsComeFromBeyondTheEdgeHoweverManyThereAre) {
  Ref<flixel::FlxState> screen = open(make<flixel::FlxState>());
  std::vector<Ref<Alphabet>> rows;
  for (int i = 0; i < 40; ++i) {
    rows.push_back(make<Alphabet>(0, 70 * i, "a", true));
    rows.back()->isMenuItem = true;
    screen->add(rows.back());
  }
  for (int selected : {0, 1, 39, 20, 0}) {
    for (int i = 0; i < 40; ++i) rows[i]->targetY = i - selected;
    frames(120);
    for (int i = 0; i < 40; ++i) {
      const double place = FlxG::height * 0.48 + 156 * (i - selected);
      if (std::abs(i - selected) < 5)
        EXPECT_NEAR(rows[i]->y, place, 0.5) << i << " of " << selected;
      else
        EXPECT_TRUE(rows[i]->y < -200 || rows[i]->y > FlxG::height + 200) << i << " of " << selected;
    }
  }
}

}  // namespace
}  // namespace jivo::menus
