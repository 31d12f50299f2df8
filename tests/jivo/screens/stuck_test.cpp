// Scripts may hold a screen for as long as they like. A tap on a key is theirs, but Escape kept down always leads out.
#include <functional>

#include "jivo/ModScreen.h"
#include "jivo/backend/scripting/GlobalScript.h"
#include "jivo/backend/scripting/ModState.h"
#include "jivo/backend/scripting/ModSubState.h"
#include "jivo/editors/UndoList.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/game/Character.h"
#include "jivo/game/GameOverSubstate.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/cutscenes/DialogueCutscene.h"
#include "jivo/menus/MainMenuState.h"
#include "jivo/menus/ModSwitchMenu.h"
#include "jivo/menus/PauseSubState.h"
#include "jivo/menus/StoryMenuState.h"
#include "jivo/menus/ui/Alphabet.h"
#include "jivo/options/OptionsMenu.h"
#include "jivo/options/OptionsTree.h"

namespace jivo {
namespace {

using backend::scripting::ModState;
using backend::scripting::ModSubState;
using editors::charter::Charter;
using game::PlayState;
using menus::MainMenuState;
using menus::PauseSubState;

class StuckTest : public ModScreenTest {
 protected:
  StuckTest() {
    writeSong();
    // The story menu needs a week to show, or the rows that hold it up would have nothing to
    // choose.
    write("data/weeks/weeks/one.xml", "<week name='One'><difficulty name='normal'/><song>quick</song></week>");
  }
  ~StuckTest() override { PlayState::isStoryMode = false; }

  static void song() {
    PlayState::loadSong("quick");
    PlayState::isStoryMode = true;
    // This static remembers a cutscene that was seen. It is cleared for each song, because many
    // rows open the same one and expect its cutscene to play again.
    PlayState::seenCutscene = false;
    PlayState::storyWeek = nullptr;
    PlayState::storyPlaylist = Array<String>{"quick"};
    skipCurtain();
    Ref<PlayState> song = make<PlayState>();
    song->allowAltPause = false;
    open(song);
    frames(20);
  }
  static void holdEscape() {
    // 42 frames of 50 make 2100 in all, much longer than a tap. The key is sent down again before
    // each frame, as a keyboard does, so repeats must not count as new presses.
    for (int i = 0; i < 42; ++i) hold(SDLK_ESCAPE), frame(50);  // a held key repeats itself
    release(SDLK_ESCAPE);
    frames(2);
  }
  static void trial() {
    skipCurtain();
    const Ref<Charter> editor = open(make<Charter>("quick", "normal"));
    // Lengthening all notes leaves the chart with a change that isn't saved. isEditor looks for
    // that change later, so the way out of a trial must bring back the editor with its work.
    editor->_note_selectall();
    editor->changeNoteSustain(1);
    skipCurtain();
    editor->_chart_playtest();
    // A fatal assertion only returns from this function, not from the test that called it, and it
    // needs a function that returns void.
    ASSERT_TRUE(until([] { return !!now<PlayState>(); }));
  }
  template <class State>
  static bool isTop() {
    // The cast gives null for any other type. Unlike now<State>(), this looks at what lies on top,
    // so a menu with something open over it doesn't pass for that menu.
    return static_cast<bool>(top().as<State>());
  }
};

TEST_F(StuckTest, EscapeKeptDownLeadsOutOfWhatScriptsHold) {
  const std::string scene = "songs/quick/cutscene.hx", script = "songs/quick/scripts/song.hx",
                    talk = "songs/quick/dialogue.xml", talkScript = "songs/quick/dialogue.hx",
                    line = "<dialogue><line>One</line></dialogue>", own = "data/states/Own.hx",
                    global = "data/global.hx", boards = "data/states/MainMenuState.hx",
                    weeks = "data/states/StoryMenuState.hx";
  const std::function<void()> paused = [] { song(), press(SDLK_ESCAPE), frames(5); },
                              lost = [] { song(), PlayState::instance->gameOver(), frames(5); },
                              ended = [] { song(), PlayState::instance->endSong(), frames(20); };
  // These openers call skipCurtain first, each time, so that the screen is there after a few
  // frames and the taps that follow meet it and not a transition.
  const std::function<void()> mainMenu = [] { skipCurtain(), open(make<MainMenuState>()), frames(5); },
                              chosen = [&] { mainMenu(), press(SDLK_RETURN), frames(70); },
                              story = [] { skipCurtain(), open(make<menus::StoryMenuState>()), frames(5); },
                              options = [] { skipCurtain(), open(make<options::OptionsMenu>()), frames(5); },
                              ownScreen = [] { skipCurtain(), open(make<ModState>("Own")), frames(5); };
  // The way out of a cutscene or dialogue is the song itself, so it is enough that the countdown
  // has started; the song must not be left.
  const auto plays = [] { return PlayState::instance && PlayState::instance->startedCountdown; };
  const auto isStory = [] { return !!now<menus::StoryMenuState>(); };
  const auto isMainMenu = [] { return isTop<MainMenuState>(); };
  // Being open isn't enough here: the list must also answer a key and show text, since some rows
  // switch the keys off or stop time. The Down it presses is sent only when the list is on top, so
  // asking earlier disturbs nothing.
  const auto isMods = [] {
    const Ref<menus::ModSwitchMenu> list = top().as<menus::ModSwitchMenu>();
    if (!list) return false;
    const int before = list->curSelected;
    press(SDLK_DOWN);
    return list->curSelected != before && list->alphabets->members[0].as<menus::ui::Alphabet>()->length > 0;
  };
  const auto isEditor = [] { return now<Charter>() && Charter::undos->unsaved; };
  // Each row writes its files, opens its screen and names the place that a held Escape must reach.
  // A held cutscene gives way to its song, a held song to the story menu, a trial to the editor,
  // and other screens to the main menu. Where the main menu itself is held, or a screen comes back
  // as it ends, the list of mods is the way out.
  const struct {
    const char* what;
    std::vector<std::pair<std::string, std::string>> files;
    std::function<void()> screen;
    std::function<bool()> isOut;
  } rows[] = {
      {"a cutscene", {{scene, "function create() {}"}}, song, plays},
      {"one with a screen over it",
       {{scene, "function create() openSubState(new ModSubState('Own'));"}, {own, "function update(t) {}"}},
       song,
       plays},
      {"the one after a song", {{"songs/quick/end-cutscene.hx", "function create() {}"}}, ended, isStory},
      {"a dialogue's line", {{talk, line}, {talkScript, "function postNext(first) canProceed = false;"}}, song, plays},
      {"a dialogue's next line",
       {{talk, line}, {talkScript, R"(import jivo.backend.scripting.EventManager;
          import jivo.backend.scripting.events.DynamicEvent;
          function next(first) if (!first) EventManager.get(DynamicEvent).cancel();)"}},
       song,
       plays},
      {"a dialogue of its own", {{talk, line}, {talkScript, "function structureLoaded(e) e.cancel();"}}, song, plays},
      {"a dialogue's end", {{talk, line}, {talkScript, "function close(e) e.cancel();"}}, song, plays},
      {"a card before the count-in", {{script, "function onStartCountdown(e) e.cancel();"}}, song, isStory},
      {"one that lies over the song",
       {{script, "function onStartCountdown(e) { e.cancel(); openSubState(new ModSubState('Own')); }"},
        {own, "function create() nowhere.nothing(); function update(t) {}"}},
       song,
       isStory},
      {"a scene", {{script, "function postUpdate(t) inCutscene = true;"}}, song, isStory},
      {"the end of a scene",
       {{script, "function onPostStartCountdown() startCutscene('mid-', null, function() inCutscene = true);"}},
       song,
       isStory},
      {"a song without a pause", {{script, "function postCreate() canPause = false;"}}, song, isStory},
      {"a trial", {{script, "function postCreate() canPause = false;"}}, trial, isEditor},
      {"a song that stands still",
       {{script, "function postUpdate(t) { FlxG.timeScale = 0; FlxG.keys.enabled = active = false; }"}},
       song,
       isStory},
      {"a lost song", {{script, "function onGameOver(e) { e.cancel(); inCutscene = true; }"}}, lost, isStory},
      {"the pause menu", {}, paused, isStory},
      {"a pause menu",
       {{script, "import jivo.menus.PauseSubState; PauseSubState.script = 'data/own';"},
        {"data/own.hx", "function create(e) e.cancel();"}},
       paused,
       isStory},
      {"a row of the pause menu",
       {{script, "import jivo.menus.PauseSubState; PauseSubState.script = 'data/own';"},
        {"data/own.hx", "function onSelectOption(e) e.cancel();"}},
       paused,
       isStory},
      {"one that opens again at each press",
       {{script, "function onGamePause(e) { e.cancel(); openSubState(new ModSubState('Own')); }"},
        {own, "function update(t) {}"}},
       paused,
       isStory},
      {"a lost song's screen",
       {{script, "import jivo.game.GameOverSubstate; GameOverSubstate.script = 'data/own';"},
        {"data/own.hx", "function create(e) e.cancel();"}},
       lost,
       isStory},
      {"a screen of its own", {{own, "function update(t) nowhere.nothing();"}}, ownScreen, isMainMenu},
      {"one over the main menu",
       {{own, "function update(t) {}"},
        {boards, "function postCreate() { persistentUpdate = false; openSubState(new ModSubState('Own')); }"}},
       mainMenu,
       isMods},
      {"one in the main menu's place",
       {{boards, "function create() FlxG.switchState(new ModState('Own'));"}, {own, "function update(t) {}"}},
       ownScreen,
       isMods},
      {"one that opens itself again as it ends",
       {{own, "function update(t) {} function destroy() FlxG.game._requestedState = new ModState('Own');"}},
       ownScreen,
       isMods},
      {"a song that does so",
       {{script, R"(function postCreate() canPause = false;
          function destroy() FlxG.game._requestedState = new PlayState();)"}},
       song,
       isMods},
      {"one in which a text field has the focus",
       {{own, R"(import openfl.text.TextField;
          import openfl.text.TextFieldType;
          var field = new TextField();
          function create() { field.type = TextFieldType.INPUT; FlxG.stage.addChild(field); FlxG.stage.focus = field; }
          function destroy() FlxG.stage.removeChild(field);)"}},
       ownScreen,
       isMainMenu},
      {"a board", {{boards, "function onSelectItem(e) e.cancel();"}}, chosen, isMods},
      {"the keyboard", {{boards, "function postCreate() FlxG.keys.enabled = false;"}}, mainMenu, isMods},
      {"all keys, in every frame",
       {{global, "function postUpdate(t) { FlxG.keys.enabled = FlxG.state.active = false; FlxG.timeScale = 0; }"}},
       mainMenu,
       isMods},
      {"a week", {{weeks, "function postCreate() canSelect = false;"}}, story, isMainMenu},
      {"the way back", {{weeks, "function onGoBack(e) e.cancel();"}}, story, isMainMenu},
      {"the next screen", {{weeks, "function onStateSwitch(e) e.cancel();"}}, story, isMainMenu},
      {"the next screen, behind the curtain",
       {{weeks, "var asked = 0; function onStateSwitch(e) if (++asked % 2 == 0) e.cancel();"}},
       story,
       isMainMenu},
      {"an endless curtain", {{weeks, "function onStateSwitch(e) FlxG.timeScale = 0;"}}, story, isMainMenu},
      {"the way out of the options",
       {{"data/states/OptionsMenu.hx", "function onStateSwitch(e) e.cancel();"}},
       options,
       isMainMenu},
  };
  for (const auto& [what, files, screen, isOut] : rows) {
    SCOPED_TRACE(what);
    for (const auto& [file, text] : files) write(file, text);
    // A global script isn't tied to a screen, so opening one wouldn't read it. This call takes up
    // the row's data/global.hx, or drops that of an earlier row whose file has been removed.
    backend::scripting::GlobalScript::onModSwitch("");
    screen();
    // Three taps, each followed by 16 frames of 50, must not lead out. Without this check a row
    // would also pass if its script held nothing up at all.
    for (int i = 0; i < 3; ++i) press(SDLK_ESCAPE), frames(16, 50);
    EXPECT_FALSE(isOut()) << "by a tap";
    holdEscape();
    EXPECT_TRUE(until([&] { return isOut(); }));
    // Some rows choose their own scripts through these static paths. They would still point to
    // data/own after that file is gone, and spoil the pause menu of later rows.
    menus::PauseSubState::script = game::GameOverSubstate::script = "";
    for (const auto& [file, text] : files) remove(file);
    skipCurtain();
    // An empty state ends the row's screen, along with its scripts, before the next row writes its
    // files.
    open(make<flixel::FlxState>());
  }
}

TEST_F(StuckTest, AHeldKeyThatWasAnsweredDoesNothingElse) {
  song();
  // The first press opens the pause menu. The rest of the same hold must not count towards
  // leaving, although it lasts as long as in the test above.
  holdEscape();
  EXPECT_TRUE(isTop<PauseSubState>());
  skipCurtain();
  const Ref<options::OptionsMenu> menu = open(make<options::OptionsMenu>());
  press(SDLK_DOWN);
  press(SDLK_RETURN);
  // Two pages are open now, the first one and the one that Return chose. A whole hold may close
  // one of them, not both and not the menu.
  ASSERT_EQ(menu->optionsTree->length, 2);
  holdEscape();
  EXPECT_EQ(menu->optionsTree->length, 1);
  EXPECT_EQ(FlxG::state, menu) << "a page has closed";
  skipCurtain();
  const Ref<flixel::FlxState> editor = open(make<Charter>("quick", "normal"));
  holdEscape();
  EXPECT_EQ(FlxG::state, editor) << "it may have something to save";
}

TEST_F(StuckTest, WhoIsStuckIsToldOfTheWayOut) {
  // Joins the texts of all notices on the stage, so a second notice at the same time would show up
  // as a longer string. It also checks that each one ends at the lower edge, at 720.
  const auto said = [] {
    String all = "";
    for (int i = 0; i < Main::instance->numChildren; ++i) {
      const auto notice = Main::instance->getChildAt(i).as<backend::system::Notice>();
      if (!notice) continue;
      all = all + notice->text;
      EXPECT_EQ(notice->y + notice->height, 720);
    }
    return all;
  };
  write("data/states/Own.hx", "function update(t) {}");
  write("songs/quick/cutscene.hx", "function update(t) {}");
  const std::function<void()> ownScreen = [] { skipCurtain(), open(make<ModState>("Own")); };
  // Both pairs must have the same type to stand in one list, so the plain function song is wrapped
  // like ownScreen.
  for (const auto& [screen, effect] : {std::pair(ownScreen, "leave"_s), std::pair(std::function(song), "skip"_s)}) {
    screen();
    frames(35, 100);  // earlier taps count, too
    // The first two taps are answered with silence and the third brings the hint, so someone who
    // presses Escape once isn't bothered.
    for (const String& text : {""_s, ""_s, "Hold Escape to "_s + effect}) {
      press(SDLK_ESCAPE);
      EXPECT_EQ(said(), text);
    }
    frames(200);
    EXPECT_EQ(said(), "");
    hold(SDLK_ESCAPE);
    // Stops at the first words that appear, at most 40 frames in. The key is then let go before
    // the hold is long enough to lead out, and the wait afterwards clears the notice for the next
    // round.
    for (int i = 0; i < 40 && said() == ""; ++i) frame();
    EXPECT_EQ(said(), "Keep holding Escape to "_s + effect);
    release(SDLK_ESCAPE);
    frames(200);
  }
}

TEST_F(StuckTest, AKeyThatAScriptReadsIsItsAlone) {
  // The script refuses the usual countdown and begins it itself on ACCEPT, while it also reads
  // PAUSE. Return answers to both, so one press could start the song and pause it at once.
  write("songs/quick/scripts/song.hx", R"(function onStartCountdown(event) event.cancel();
        function update(t) {
          canPause = controls.PAUSE;
          if (!startedCountdown && controls.ACCEPT) startCountdown();
        })");
  song();
  press(SDLK_RETURN);
  frames(5);
  EXPECT_TRUE(PlayState::instance->startedCountdown);
  // The press that began the countdown must not open the pause menu as well. Only the second
  // Return does, when the script no longer uses the key for starting.
  EXPECT_TRUE(isTop<PlayState>());
  press(SDLK_RETURN);
  frames(5);
  EXPECT_TRUE(isTop<PauseSubState>());

  // With selectedSomethin set by the script, the menu takes no choice of its own, so Down must
  // leave the first item selected.
  write("data/states/MainMenuState.hx", "function postCreate() selectedSomethin = true;");
  skipCurtain();
  const Ref<MainMenuState> menu = open(make<MainMenuState>());
  press(SDLK_DOWN);
  EXPECT_EQ(menu->curSelected, 0);
}

TEST_F(StuckTest, F5ReadsTheScriptOfWhatLiesOverASongAgain) {
  // A row has the script to read again, the line in the song's script that chooses it, and what
  // opens the screen. The last two need neither choice nor opening, as they come by themselves
  // before the song.
  const struct {
    std::string script, choice;
    std::function<void()> open;
  } rows[] = {
      {"data/own.hx", "import jivo.menus.PauseSubState; PauseSubState.script = 'data/own';",
       [] { press(SDLK_ESCAPE); }},
      {"data/own.hx", "import jivo.game.GameOverSubstate; GameOverSubstate.script = 'data/own';",
       [] { PlayState::instance->gameOver(); }},
      {"songs/quick/cutscene.hx", "", [] {}},
      {"songs/quick/dialogue.hx", "", [] {}},
  };
  for (const auto& [script, choice, opening] : rows) {
    SCOPED_TRACE(script + choice);
    write("songs/quick/scripts/song.hx", choice);
    // Written for the last row only. With this file there, the earlier songs would begin with a
    // dialogue over them.
    if (script.ends_with("dialogue.hx")) write("songs/quick/dialogue.xml", "<dialogue><line>One</line></dialogue>");
    write(script, "function create(event) event.cancel();");
    song();
    opening();
    frames(10);
    ASSERT_FALSE(isTop<PlayState>());
    // The new text closes the screen at its next update, so the song comes back on top only if F5
    // has really read the file again.
    write(script, "function update(elapsed) close();");
    press(SDLK_F5);
    frames(10);
    EXPECT_TRUE(isTop<PlayState>());
    remove(script);
  }
  PauseSubState::script = game::GameOverSubstate::script = "";
}

TEST_F(StuckTest, F5ReadsAllScriptsOfASongAgainThoughItPauses) {
  const std::vector<std::string> files = {"songs/quick/scripts/song.hx", "data/states/PlayState.hx",
                                          "data/characters/bf.hx"};
  for (bool isPaused : {false, true}) {
    SCOPED_TRACE(isPaused);
    // The brace is never closed, so none of these scripts can run at first. F5 has to take up
    // files that failed before as well as those that worked.
    for (const std::string& file : files) write(file, "function update(elapsed) {");
    song();
    if (isPaused) press(SDLK_ESCAPE);
    // Each file changes a different value, so the checks below tell which of the three wasn't read
    // again.
    write(files[0], "function update(elapsed) health = 0.5;");
    write(files[1], "function update(elapsed) songScore = 25;");
    write(files[2], "function update(elapsed) visible = false;");
    press(SDLK_F5);
    // F5 must leave the pause menu open. The updates of the song's scripts show only after Return
    // has resumed it, so the values are checked after that.
    if (isPaused) {
      EXPECT_TRUE(isTop<PauseSubState>());
      press(SDLK_RETURN);
    }
    frames(10);
    EXPECT_EQ(PlayState::instance->health, 0.5);
    EXPECT_EQ(PlayState::instance->songScore, 25);
    EXPECT_FALSE(PlayState::instance->boyfriend->visible);
  }
}

TEST_F(StuckTest, ACutsceneWithNothingToRunIsPassedOver) {
  write("songs/quick/dialogue.xml", "<dialogue><line>One</line></dialogue>");
  // Nothing at all, only a comment, and a text that breaks off: none gives a cutscene anything to
  // run. The dialogue must then be on top, since an empty cutscene would hold the song up without
  // showing why.
  for (const char* text : {"", "// later\n", "function create() {"}) {
    SCOPED_TRACE(text);
    write("songs/quick/cutscene.hx", text);
    song();
    EXPECT_TRUE(isTop<game::cutscenes::DialogueCutscene>());
  }
}

}  // namespace
}  // namespace jivo
