// What scripts refuse was never asked for: the screen that stays goes on, and a second request leads there.
#include <functional>

#include "flixel/FlxCamera.h"
#include "flixel/FlxSubState.h"
#include "flixel/tweens/FlxTween.h"
#include "flixel/tweens/FlxTweenManager.h"
#include "flixel/util/FlxTimer.h"
#include "flixel/util/FlxTimerManager.h"
#include "jivo/ModScreen.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/game/GameOverSubstate.h"
#include "jivo/game/PlayState.h"
#include "jivo/menus/BetaWarningState.h"
#include "jivo/menus/FreeplayState.h"
#include "jivo/menus/MainMenuState.h"
#include "jivo/menus/PauseSubState.h"
#include "jivo/menus/StoryMenuState.h"
#include "jivo/menus/TitleState.h"
#include "jivo/options/OptionsMenu.h"
#include "jivo/options/OptionsScreen.h"

namespace jivo {
namespace {

using flixel::FlxG;
using game::PlayState;

class RefusedTest : public ModScreenTest {
 protected:
  RefusedTest() { writeSong(); }
  // Both flags are static and outlive a test, so they are cleared here; left on, they would turn
  // the next test's songs into story songs or trials.
  ~RefusedTest() override { PlayState::isStoryMode = PlayState::chartingMode = false; }

  // A song without music, from its beginning.
  static Ref<PlayState> song(bool inStory = false) {
    PlayState::loadSong("quick");
    PlayState::isStoryMode = inStory;
    PlayState::storyWeek = nullptr;
    PlayState::storyPlaylist = Array<String>{"quick"};
    Ref<PlayState> song = make<PlayState>();
    song->allowAltPause = false;
    open(song);
    // A dialogue is a substate too and waits for keys, so with one the first condition would not
    // come true. That is why inCutscene also ends the wait.
    until([&] { return !song->subState || song->inCutscene; });  // the curtain
    return song;
  }
  // Gives the song five frames to settle, then wants its position to grow within five more. Each
  // call therefore moves the game on by ten frames.
  static bool goesOn(const Ref<PlayState>& song) {
    frames(5);
    const double before = Conductor::songPosition;
    frames(5);
    return !song->subState && !song->paused && !song->inCutscene && Conductor::songPosition > before;
  }
};

TEST_F(RefusedTest, ASongGoesOnWithoutTheScreensThatItsScriptsRefuse) {
  write("songs/quick/dialogue.xml", "<dialogue><line>One</line></dialogue>");
  const char* const places[][2] = {{"songs/quick/scripts/no.hx", "onSubstateOpen"},
                                   {"data/states/PlayState.hx", "onOpenSubState"}};
  for (const auto& [file, hook] : places) {
    SCOPED_TRACE(hook);
    // Refused is each substate without a newState, such as the dialogue, the pause menu and the
    // screen of a lost song. One that carries a next screen still opens.
    write(file, std::string("function ") + hook + R"((event) if (event.substate.newState == null)
                event.cancel();)");
    Ref<PlayState> game = song(true);
    EXPECT_TRUE(goesOn(game)) << "without its dialogue";
    press(SDLK_ESCAPE);
    EXPECT_TRUE(goesOn(game)) << "and without the pause menu";
    ASSERT_TRUE(until([&] { return !game->startingSong; }));
    press(SDLK_ESCAPE);
    EXPECT_TRUE(goesOn(game));
    game->gameOver();
    EXPECT_TRUE(goesOn(game)) << "it isn't lost";
    write(file, "");
  }
}

TEST_F(RefusedTest, ASongBeginsAfterWhatTookItsDialoguesPlace) {
  write("songs/quick/dialogue.xml", "<dialogue><line>One</line></dialogue>");
  // The pause menu opens where the dialogue was due. No end of a dialogue will then start the
  // song, so closing the menu has to lead to its beginning.
  write("songs/quick/scripts/stop.hx", "function postCreate() pauseGame();");
  Ref<PlayState> game = song(true);
  frames(3);
  ASSERT_TRUE(Ref<flixel::FlxSubState>(game->subState).as<menus::PauseSubState>());
  press(SDLK_RETURN);
  frames(3);
  EXPECT_TRUE(goesOn(game));
}

TEST_F(RefusedTest, WithoutMenusOverItASongCanStillBeLeft) {
  // Without a condition this cancels even a substate that carries the next screen, so the song has
  // to reach the story menu without one.
  write("songs/quick/scripts/no.hx", "function onSubstateOpen(event) event.cancel();");
  Ref<PlayState> game = song(true);
  game->endSong();
  EXPECT_TRUE(until([] { return !!now<menus::StoryMenuState>(); })) << "a story that a script began without a week";
}

// Asked at once, or when the curtain is down.
TEST_F(RefusedTest, WhereANextScreenWasRefusedOneMayAskAgain) {
  const auto choose = [](const char* item) {  // in the pause menu
    Ref<PlayState> game = PlayState::instance;
    // A pause menu may still be open after a refused try. Escape would then act on that menu
    // instead of opening one.
    if (!game->subState) press(SDLK_ESCAPE);
    frames(3);
    if (Ref<menus::PauseSubState> menu = Ref<flixel::FlxSubState>(game->subState).as<menus::PauseSubState>()) {
      menu->curSelected = menu->menuItems.indexOf(item);
      press(SDLK_RETURN);
    }
  };
  const auto lost = [] {
    Ref<PlayState> game = song();
    game->gameOver();
    return game;
  };
  const auto ended = [] {
    Ref<PlayState> game = song();
    game->endSong();
    return game;
  };
  // The name picks the script file, screen opens the state anew, and ask is one try to leave it.
  // With ended, the song's end is itself the first try, and ask follows only if the song stays.
  const struct {
    const char* name;
    std::function<Ref<flixel::FlxState>()> screen;
    std::function<void()> ask;
  } rows[] = {
      {"MainMenuState", [] { return make<menus::MainMenuState>(); }, [] { press(SDLK_RETURN); }},
      {"MainMenuState", [] { return make<menus::MainMenuState>(); }, [] { press(SDLK_BACKSPACE); }},
      {"MainMenuState", [] { return make<menus::MainMenuState>(); },
       [] {
         press('7');
         press(SDLK_RETURN);
       }},
      {"StoryMenuState", [] { return make<menus::StoryMenuState>(); }, [] { press(SDLK_RETURN); }},
      {"FreeplayState", [] { return make<menus::FreeplayState>(); }, [] { press(SDLK_RETURN); }},
      {"TitleState", [] { return make<menus::TitleState>(); },
       [] {
         press(SDLK_RETURN);
         press(SDLK_RETURN);
       }},
      {"BetaWarningState", [] { return make<menus::BetaWarningState>(); }, [] { press(SDLK_RETURN); }},
      {"OptionsMenu", [] { return make<options::OptionsMenu>(); }, [] { press(SDLK_ESCAPE); }},
      {"PlayState", [] { return song(); }, [&] { choose("Exit to menu"); }},
      {"PlayState", [] { return song(); }, [&] { choose("Restart Song"); }},
      {"PlayState", ended, [&] { choose("Exit to menu"); }},
      {"PlayState", lost, [] { press(SDLK_RETURN); }},
      {"PlayState", lost, [] { press(SDLK_ESCAPE); }},
  };
  for (const auto& row : rows)
    for (const char* refused : {"1", "2"}) {
      const std::string script = std::string("data/states/") + row.name + ".hx";
      // With "2", the first try counts 1 and passes, the curtain falls, 2 is refused and the
      // screen stays; the next try counts 3 and 4 and gets through. With "1", the first try is
      // refused at once and the next counts 2 and 3.
      write(script, std::string("var asked = 0; function onStateSwitch(event) if (++asked == ") + refused +
                        ") event.cancel();");
      const Ref<flixel::FlxState> screen = open(row.screen());
      // Compares objects, not types: "Restart Song" leads to another PlayState, and that counts as
      // gone. The Ref in screen keeps the old state alive, so that a new one can't have its
      // address.
      const auto stays = [&] { return FlxG::state.get().get() == screen.get(); };
      frames(20, 50);
      // One refusal calls for two tries; two more leave room for presses that a screen uses
      // otherwise. Both loops end once the screen has changed, so that no further try is made on
      // the next one.
      for (int i = 0; i < 4 && stays(); ++i) {
        row.ask();
        for (int k = 0; k < 80 && stays(); ++k) frame(50);  // menus flicker, the notice fades
        EXPECT_TRUE(!stays() || FlxG::camera->_fxFadeAlpha == 0) << row.name << " is seen";
      }
      EXPECT_FALSE(stays()) << "row " << &row - rows << ", refused at asking " << refused;
      write(script, "");
    }
}

TEST_F(RefusedTest, AMenuThatStaysLooksAsBefore) {
  write("data/states/MainMenuState.hx",
        "var asked = 0; function onStateSwitch(event) if (++asked == 2) event.cancel();");
  Ref<menus::MainMenuState> menu = open(make<menus::MainMenuState>());
  frames(60);
  press(SDLK_RETURN);
  frames(200);
  EXPECT_FALSE(menu->selectedSomethin);
  // By the time the second asking is refused, the chosen item has had its flicker, so the boards
  // must have been set back to fully visible.
  for (const Ref<flixel::FlxSprite>& board : menu->menuItems->members.as<Ref<flixel::FlxSprite>>())
    EXPECT_TRUE(board->visible && board->alpha == 1);

  // The page that Escape has closed is there again, and leads where it came from.
  write("data/states/OptionsMenu.hx", "var asked = 0; function onStateSwitch(event) if (++asked == 2) event.cancel();");
  // This static names the screen that Escape leads to. It has to outlast the refused switch, or
  // the second Escape would lose its way, and it is empty only once the menu has really been left.
  options::TreeMenu::lastState = classOf<menus::TitleState>();
  Ref<options::OptionsMenu> options = open(make<options::OptionsMenu>());
  frames(60);
  press(SDLK_ESCAPE);
  frames(100);
  press(SDLK_DOWN);
  EXPECT_EQ(options->main->curSelected, 1);
  press(SDLK_ESCAPE);
  EXPECT_TRUE(until([] { return !!now<menus::TitleState>(); }));
  EXPECT_FALSE(options::TreeMenu::lastState);
}

TEST_F(RefusedTest, APausedSongThatCannotBeLeftIsStillThere) {
  write("data/states/PlayState.hx", "var asked = 0; function onStateSwitch(event) if (++asked == 2) event.cancel();");
  Ref<PlayState> game = song();
  press(SDLK_ESCAPE);
  frames(3);
  // Up goes round from "Resume" to a row that leaves the song, so Return asks for another screen.
  press(SDLK_UP);
  press(SDLK_RETURN);
  frames(100);
  EXPECT_TRUE(Ref<flixel::FlxSubState>(game->subState).as<menus::PauseSubState>());
  EXPECT_TRUE(game->paused);
  press(SDLK_RETURN);  // the menu has opened again, with "Resume" selected
  EXPECT_TRUE(goesOn(game));
}

// The speed, tweens, timers and keys of a song are its own.
TEST_F(RefusedTest, WhatASongStopsRunsAgainOnceItIsLeft) {
  using flixel::tweens::FlxTween;
  using flixel::util::FlxTimer;
  write("data/states/PlayState.hx", "var asked = 0; function onStateSwitch(event) if (++asked == 2) event.cancel();");
  const auto pace = [] {
    return std::tuple<double, bool, bool, bool>(FlxG::timeScale, FlxTween::globalManager->active,
                                                FlxTimer::globalManager->active, FlxG::keys->enabled);
  };
  // Once leaves is set, update asks for the main menu in each frame, and postUpdate then stops
  // time again. The song has to give its pace back even while a script keeps taking it.
  write("songs/quick/scripts/slow.hx", R"(
    var leaves = false;
    function update(elapsed) if (leaves) FlxG.switchState(new MainMenuState());
    function postUpdate(elapsed) if (leaves) FlxG.timeScale = 0;)");
  FlxG::timeScale = 2;  // a global script's choice
  const auto before = pace();
  song()->scripts->set("leaves", true);
  FlxG::timeScale = 0;
  FlxTween::globalManager->active = FlxTimer::globalManager->active = FlxG::keys->enabled = false;
  const auto own = pace();
  // The update in this frame makes the first asking, which passes, so timeScale must be 2 again
  // although postUpdate sets 0. The second asking is refused and the song's own values return. As
  // leaves is still true, the song asks again and gets away.
  frame();
  EXPECT_EQ(pace(), before) << "so that the curtain falls";
  EXPECT_TRUE(until([&] { return pace() == own; })) << "the song stays after all";
  EXPECT_TRUE(until([] { return !!now<menus::MainMenuState>(); }));
  EXPECT_EQ(pace(), before);

  // A menu may have held them up on the way to the song, which let them go.
  write("songs/quick/scripts/slow.hx", "");
  // Here the values from before the song are the held ones, 0.5 and no keys. During the song they
  // become 1 and true, and leaving must keep those instead of bringing back the first.
  FlxG::timeScale = 0.5;
  FlxG::keys->enabled = false;
  song();
  FlxG::timeScale = 1;
  FlxG::keys->enabled = true;
  const auto usual = pace();
  open(make<menus::MainMenuState>());
  EXPECT_EQ(pace(), usual);
}

TEST_F(RefusedTest, ALastSongThatScriptsKeepOpenCountsOnce) {
  write("data/states/PlayState.hx", "var asked = 0; function onStateSwitch(event) if (++asked == 1) event.cancel();");
  for (int i = 0; i < 2; ++i) {
    // The second round makes its PlayState directly, because song() would fill the playlist
    // afresh. Both ends belong to one run of the story, and counting each would give 600.
    Ref<PlayState> game = i == 0 ? song(true) : open(make<PlayState>());
    if (i == 0) PlayState::campaignScore = 0;
    game->songScore = 300;
    game->endSong();
    frames(3);
  }
  EXPECT_EQ(PlayState::campaignScore, 300);
}

TEST_F(RefusedTest, AModIsPlayedUntilItsScreenGoes) {
  using backend::assets::ModsFolder;
  write("data/states/MainMenuState.hx", "function onStateSwitch(event) event.cancel();");
  open(make<menus::MainMenuState>());
  // The folder changes together with the screen, not with this call. The menu refuses each switch,
  // so the old name must still hold 100 frames later.
  ModsFolder::switchMod("other");
  frames(100);
  EXPECT_EQ(ModsFolder::currentModFolder, "mod") << "where the editors save";
}

TEST_F(RefusedTest, KeySevenLeadsBackToTheEditorFromALostTrialToo) {
  PlayState::deathCounter = 3;
  Ref<PlayState> game = song();
  EXPECT_EQ(PlayState::deathCounter, 0) << "another song";
  // This marks the song as a trial from the editor, and so 7 has somewhere to lead back to.
  PlayState::chartingMode = true;
  game->gameOver();
  frames(10);
  ASSERT_TRUE(Ref<flixel::FlxSubState>(game->subState).as<game::GameOverSubstate>());
  press('7');
  EXPECT_TRUE(until([] { return !!now<editors::charter::Charter>(); }));
}

}  // namespace
}  // namespace jivo
