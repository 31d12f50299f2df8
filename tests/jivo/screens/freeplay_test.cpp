// The song list by keys.
#include "jivo/Screen.h"
#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/game/HealthIcon.h"
#include "jivo/menus/FreeplayState.h"
#include "jivo/menus/ui/Alphabet.h"

namespace jivo::menus {
namespace {

using flixel::FlxG;
using flixel::sound::FlxSound;
using ui::Alphabet;

// Sends keys to the song list and checks, one frame after each, the selection, the difficulty, the
// mode and the number of playing sounds. A second test lengthens the list to 40 rows and checks
// where names and faces come to rest. Both open a new FreeplayState and read its fields, while the
// sounds are counted in the list that FlxG keeps for the whole game.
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
  // Each row goes on from the one before: Down leads from song 0 to 1, and the two Rights take the
  // difficulty from 1 to 2 and round to 0.
  const struct {
    int key, selected, difficulty, mode, sounds;
  } steps[] = {{SDLK_DOWN, 1, 1, 0, 1},
               {SDLK_RIGHT, 1, 2, 0, 0},
               {SDLK_RIGHT, 1, 0, 0, 0},
               {SDLK_TAB, 1, 0, 1, 0},
               {SDLK_UP, 0, 0, 1, 1}};
  for (const auto& step : steps) {
    // Sounds of earlier steps would be counted, too, so they go before the key is pressed.
    FlxG::sound->destroy(true);
    hold(step.key);
    frame();
    EXPECT_EQ(list->curSelected, step.selected);
    EXPECT_EQ(list->curDifficulty, step.difficulty);
    EXPECT_EQ(list->curCoopMode, step.mode);
    EXPECT_EQ(sounds(), step.sounds);
    // Without a frame with the key up, the second Right would look like the first one still held.
    release(step.key);
    frame();
  }
  FlxG::sound->destroy(true);
  press(SDLK_BACKSPACE);
  ASSERT_TRUE(backend::MusicBeatTransition::isLeaving());
  frames(2);
  EXPECT_EQ(sounds(), 1);
}

TEST_F(FreeplayTest, RowsAndFacesComeFromBeyondTheEdgeHoweverManyThereAre) {
  Ref<FreeplayState> list = open(make<FreeplayState>());
  list->disableAutoPlay = true;
  for (int i = list->songs.length(); i < 40; ++i) {
    list->songs.push(list->songs[0]);
    Ref<Alphabet> name = make<Alphabet>(0, 70 * i, "a", true);
    name->isMenuItem = true;
    list->grpSongs->add(name);
    list->iconArray.push(make<game::HealthIcon>("gf"));
    list->iconArray.last()->sprTracker = name;
    list->add(list->iconArray.last());
  }
  for (int selected : {0, 1, 39, 20, 0}) {
    // changeSelection takes a distance: from 1 to 39 it gets 38.
    list->changeSelection(selected - list->curSelected, true);
    frames(120);
    for (int i = 0; i < 40; ++i) {
      const auto name = list->grpSongs->members[i].as<Alphabet>();
      const auto face = list->iconArray[i];
      // With a height of 720 the selected row rests at 345.6 and the next one at 501.6.
      const double place = FlxG::height * 0.48 + 156 * (i - selected);
      if (std::abs(i - selected) < 5) {
        EXPECT_NEAR(name->y, place, 0.5) << i << " of " << selected;
        EXPECT_NEAR(face->y, name->y - 30, 0.5);
        EXPECT_NEAR(face->x, name->x + name->width + 10, 0.5);
        EXPECT_NEAR(face->alpha, i == selected ? 1 : 0.6, 0.01);
      } else {
        // Rows five or more away needn't be at their exact place, only more than 200 pixels
        // outside, so that they can glide in from there.
        for (const double y : {name->y.get(), face->y.get()})
          EXPECT_TRUE(y < -200 || y > FlxG::height + 200) << i << " of " << selected;
      }
    }
  }
}

}  // namespace
}  // namespace jivo::menus
