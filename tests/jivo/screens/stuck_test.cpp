// A script may hold a screen as long as it works. Once it has failed, the player's keys lead on or back again.
#include <functional>

#include "jivo/ModScreen.h"
#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/backend/scripting/ModState.h"
#include "jivo/backend/scripting/ModSubState.h"
#include "jivo/game/Character.h"
#include "jivo/game/GameOverSubstate.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/cutscenes/DialogueCutscene.h"
#include "jivo/menus/FreeplayState.h"
#include "jivo/menus/MainMenuState.h"
#include "jivo/menus/ModSwitchMenu.h"
#include "jivo/menus/PauseSubState.h"
#include "jivo/menus/StoryMenuState.h"
#include "jivo/options/OptionsMenu.h"

namespace jivo {
namespace {

using backend::scripting::ModState;
using backend::scripting::ModSubState;
using game::PlayState;
using menus::MainMenuState;
using menus::PauseSubState;

class StuckTest : public ModScreenTest {
 protected:
  StuckTest() {
    writeSong();
    write("data/weeks/weeks/one.xml", "<week name='One'><difficulty name='normal'/><song>quick</song></week>");
  }
  ~StuckTest() override { PlayState::isStoryMode = false; }

  static void song() {
    PlayState::loadSong("quick");
    PlayState::isStoryMode = true;
    PlayState::seenCutscene = false;
    PlayState::storyWeek = nullptr;
    PlayState::storyPlaylist = Array<String>{"quick"};
    skipCurtain();
    Ref<PlayState> song = make<PlayState>();
    song->allowAltPause = false;
    open(song);
    frames(20);
  }
  template <class State>
  static bool isTop() {
    return static_cast<bool>(top().as<State>());
  }
};

TEST_F(StuckTest, WhoeverHoldsAScreenGivesTheKeysBackOnceHeFails) {
  const std::string scene = "songs/quick/cutscene.hx", script = "songs/quick/scripts/song.hx",
                    talk = "songs/quick/dialogue.xml", talkScript = "songs/quick/dialogue.hx",
                    line = "<dialogue><line>One</line></dialogue>";
  const std::function<void()> paused = [] { song(), press(SDLK_ESCAPE), frames(5); },
                              lost = [] { song(), PlayState::instance->gameOver(), frames(5); },
                              ended = [] { song(), PlayState::instance->endSong(), frames(20); };
  const std::function<void()> mainMenu = [] { skipCurtain(), open(make<MainMenuState>()), frames(5); },
                              story = [] { skipCurtain(), open(make<menus::StoryMenuState>()), frames(5); },
                              options = [] { skipCurtain(), open(make<options::OptionsMenu>()), frames(5); };
  const auto plays = [] { return PlayState::instance && PlayState::instance->startedCountdown; };
  const auto isPaused = [] { return isTop<PauseSubState>(); };
  const auto isStory = [] { return !!now<menus::StoryMenuState>(); };
  const auto isMainMenu = [] { return !!now<MainMenuState>(); };
  const auto goesOn = [] { return isTop<PlayState>(); };
  // What calls "slip" goes on waiting, whether that fails or not.
  const struct {
    const char* what;
    std::vector<std::pair<std::string, std::string>> files;
    std::function<void()> screen;
    std::vector<int> keys;
    std::function<bool()> isFree;
  } rows[] = {
      {"a cutscene", {{scene, "function create() later();"}}, song, {SDLK_ESCAPE}, plays},
      {"the one after a song",
       {{"songs/quick/end-cutscene.hx", "function create() slip();"}},
       ended,
       {SDLK_RETURN},
       isStory},
      {"a card before the count-in",
       {{script, "function onStartCountdown(e) { e.cancel(); later(); }"}},
       song,
       {SDLK_ESCAPE},
       isPaused},
      {"one that lies over the song",
       {{script, R"(function onStartCountdown(e) { e.cancel(); openSubState(new ModSubState("Own")); later(); })"},
        {"data/states/Own.hx", "function update(t) {}"}},
       song,
       {SDLK_ESCAPE},
       isPaused},
      {"a scene",
       {{script, "function postUpdate() if (!inCutscene) { inCutscene = true; slip(); }"}},
       song,
       {SDLK_ESCAPE},
       isPaused},
      {"a scene without a pause",
       {{script, "function postCreate() { canPause = false; later(); }"}},
       song,
       {SDLK_ESCAPE},
       isPaused},
      {"the end of a scene",
       {{script, R"(function onPostStartCountdown()
          startCutscene("mid-", null, function() { inCutscene = true; slip(); });)"}},
       song,
       {SDLK_ESCAPE},
       isPaused},
      {"a lost song",
       {{script, "function onGameOver(e) { e.cancel(); inCutscene = true; slip(); }"}},
       lost,
       {SDLK_ESCAPE},
       isPaused},
      {"a dialogue's line",
       {{talk, line}, {talkScript, "function postNext(first) { canProceed = false; slip(); }"}},
       song,
       {SDLK_RETURN, SDLK_RETURN},
       plays},
      {"a dialogue's next line",
       {{talk, line}, {talkScript, R"(import jivo.backend.scripting.EventManager;
          import jivo.backend.scripting.events.DynamicEvent;
          function next(first) if (!first) { EventManager.get(DynamicEvent).cancel(); later(); })"}},
       song,
       {SDLK_RETURN, SDLK_RETURN, SDLK_RETURN},
       plays},
      {"a dialogue's end",
       {{talk, line}, {talkScript, "function close(e) { e.cancel(); later(); }"}},
       song,
       {SDLK_RETURN, SDLK_RETURN, SDLK_RETURN},
       plays},
      {"a dialogue of its own",
       {{talk, line}, {talkScript, "function structureLoaded(e) { e.cancel(); later(); }"}},
       song,
       {SDLK_RETURN},
       plays},
      {"a pause menu",
       {{script, "import jivo.menus.PauseSubState; PauseSubState.script = 'data/own';"},
        {"data/own.hx", "function create(e) e.cancel(); function update(t) slip();"}},
       paused,
       {SDLK_ESCAPE},
       goesOn},
      {"a row of the pause menu",
       {{script, "import jivo.menus.PauseSubState; PauseSubState.script = 'data/own';"},
        {"data/own.hx", "function onSelectOption(e) { e.cancel(); later(); }"}},
       paused,
       {SDLK_RETURN, SDLK_RETURN},
       goesOn},
      {"a lost song's screen",
       {{script, "import jivo.game.GameOverSubstate; GameOverSubstate.script = 'data/own';"},
        {"data/own.hx", "function create(e) e.cancel(); function update(t) slip();"}},
       lost,
       {SDLK_ESCAPE},
       isStory},
      {"a screen of its own",
       {{"data/states/Own.hx", "function update(t) { slip(); }"}},
       [] { skipCurtain(), open(make<ModState>("Own")), frames(5); },
       {SDLK_ESCAPE},
       isMainMenu},
      {"one over a screen",
       {{"data/states/Own.hx", "function update(t) { slip(); }"}},
       [&] {
         mainMenu(), FlxG::state->persistentUpdate = false, FlxG::state->openSubState(make<ModSubState>("Own")),
                     frames(5);
       },
       {SDLK_ESCAPE},
       [] { return isTop<MainMenuState>(); }},
      {"a board",
       {{"data/states/MainMenuState.hx", "function onSelectItem(e) { e.cancel(); slip(); }"}},
       [&] { mainMenu(), press(SDLK_RETURN), frames(70); },
       {SDLK_ESCAPE},
       [] { return !now<MainMenuState>(); }},
      {"the keyboard",
       {{"data/states/MainMenuState.hx", "function postCreate() { FlxG.keys.enabled = false; later(); }"}},
       mainMenu,
       {SDLK_ESCAPE},
       [] { return !now<MainMenuState>(); }},
      {"a week",
       {{"data/states/StoryMenuState.hx", "function onWeekSelect(e) { e.cancel(); canSelect = false; later(); }"}},
       story,
       {SDLK_RETURN, SDLK_ESCAPE},
       isMainMenu},
      {"the way back",
       {{"data/states/StoryMenuState.hx", "function onGoBack(e) { e.cancel(); later(); }"}},
       story,
       {SDLK_ESCAPE, SDLK_ESCAPE},
       isMainMenu},
      {"the next screen",
       {{"data/states/StoryMenuState.hx", "function onStateSwitch(e) { e.cancel(); later(); }"}},
       story,
       {SDLK_ESCAPE, SDLK_ESCAPE},
       isMainMenu},
      {"the way out of the options",
       {{"data/states/OptionsMenu.hx", "function onStateSwitch(e) { e.cancel(); later(); }"}},
       options,
       {SDLK_ESCAPE, SDLK_ESCAPE},
       [] { return !now<options::OptionsMenu>(); }},
  };
  for (const auto& [what, files, screen, keys, isFree] : rows)
    for (bool fails : {false, true}) {
      SCOPED_TRACE(std::string(what) + (fails ? ", failed" : ""));
      for (const auto& [file, text] : files)
        write(file, !file.ends_with(".hx") ? text
                                           : text + R"(
          function slip() )" + (fails ? "nowhere.nothing();" : "{}") +
                                                 R"(
          function later() new FlxTimer().start(0.05, function(timer) slip());)");
      screen();
      for (int key : keys) {
        press(key);
        frames(20);
      }
      if (fails)
        EXPECT_TRUE(until([&] { return isFree(); }));
      else
        frames(90);
      EXPECT_EQ(isFree(), fails);
      FlxG::keys->enabled = true;
      menus::PauseSubState::script = game::GameOverSubstate::script = "";
      for (const auto& [file, text] : files) remove(file);
      skipCurtain();
      open(make<flixel::FlxState>());
    }
}

TEST_F(StuckTest, AnErrorLongAgoTakesNoKeyFromAScreenThatWorks) {
  const std::string once = "var frames = 0; function update(t) if (++frames == 1) nowhere.nothing();";
  write("songs/quick/scripts/song.hx", R"(import jivo.menus.PauseSubState; import jivo.game.GameOverSubstate;
        PauseSubState.script = GameOverSubstate.script = "data/own";)");
  Ref<flixel::FlxState> screen;
  // The others consist of an object that reads the keys.
  const std::string menu = "class Menu extends FlxSprite { " + once + " } ";
  for (const std::string& text : {once, menu + "function create() add(new Menu());",
                                  menu + "function create() add(new FlxGroup()).add(new Menu());"}) {
    SCOPED_TRACE(text);
    write("data/states/Own.hx", text);
    skipCurtain();
    screen = open(make<ModState>("Own"));
    frames(5);
    press(SDLK_ESCAPE);
    frames(60);
    EXPECT_EQ(FlxG::state, screen);
  }
  // Theirs are read by the chosen script, by an object of it, or by nobody: others only add a clock.
  for (const char* file : {"data/states/PauseSubState.hx", "data/states/GameOverSubstate.hx"})
    write(file, "var time = 0; function update(t) time += t;");
  const std::string create = "function create(event) event.cancel();";
  const std::pair<std::string, bool> menus[] = {
      {once + create, true},
      {menu + "function create(event) { event.cancel(); add(new Menu()); }", true},
      {create, false}};
  for (const auto& [own, stays] : menus)
    for (const char* kind : {"a pause menu", "a lost song"}) {
      SCOPED_TRACE(kind + (": " + own));
      write("data/own.hx", own);
      song();
      if (kind[2] == 'p')
        press(SDLK_ESCAPE);
      else
        PlayState::instance->gameOver();
      frames(10);
      screen = top();
      EXPECT_NE(screen, Ref<flixel::FlxState>(FlxG::state));
      press(SDLK_ESCAPE);
      frames(60);
      EXPECT_EQ(top() == screen, stays);
    }
  PauseSubState::script = game::GameOverSubstate::script = "";
}

TEST_F(StuckTest, AScriptThatAnswersAKeyMayFailAfterThat) {
  write("data/states/Own.hx", R"(function update(t) {
        if (controls.BACK && subState == null) openSubState(new ModSubState("Ask"));
        nowhere.nothing();
      })");
  write("data/states/Ask.hx", R"(
      var age = 0;
      function update(t) { if (++age > 1 && controls.BACK) close(); nowhere.nothing(); }
      function onClose(event) FlxG.state.lastBeat++;)");
  skipCurtain();
  const Ref<ModState> screen = open(make<ModState>("Own"));
  for (bool asks : {true, false}) {
    frames(5);
    press(SDLK_ESCAPE);
    frames(5);
    EXPECT_EQ(isTop<ModSubState>(), asks);
  }
  EXPECT_EQ(FlxG::state, screen);
  EXPECT_EQ(screen->lastBeat, 1);

  const std::string asks = R"(import jivo.backend.scripting.ModSubState;
      function postUpdate(t) nowhere.nothing();
      function update(t) if (controls.BACK && subState == null) openSubState(new ModSubState("Ask"));)";
  for (const char* own : {"songs/quick/cutscene.hx", "songs/quick/scripts/song.hx"}) {
    SCOPED_TRACE(own);
    write(own, asks + "function postCreate() canPause = false;");
    song();
    for (bool isOpen : {true, false}) {
      press(SDLK_ESCAPE);
      frames(5);
      EXPECT_EQ(isTop<ModSubState>(), isOpen);
      EXPECT_FALSE(isTop<PauseSubState>());
    }
    remove(own);
  }

  write("data/states/MainMenuState.hx", R"(function onSelectItem(event) event.cancel();
      function update(t) { if (controls.BACK) selectedSomethin = false; nowhere.nothing(); })");
  skipCurtain();
  const Ref<MainMenuState> menu = open(make<MainMenuState>());
  press(SDLK_RETURN);
  frames(90);
  press(SDLK_ESCAPE);
  frames(5);
  EXPECT_EQ(FlxG::state, menu);
}

TEST_F(StuckTest, WhoRefusesOnlyForAWhileIsHeardAgainThoughHeFailed) {
  write("songs/quick/scripts/song.hx", R"(var tries = 0;
        function onSubstateClose(event) if (++tries % 2 == 1) event.cancel();
        function onGamePause(event) nowhere.nothing();)");
  song();
  for (int pause = 0; pause < 2; ++pause) {
    SCOPED_TRACE(pause);
    for (bool isOpen : {true, true, false}) {
      press(SDLK_ESCAPE);
      frames(5);
      EXPECT_EQ(isTop<PauseSubState>(), isOpen);
    }
  }
}

TEST_F(StuckTest, AMenuOfTheirOwnMayOpenALittleLater) {
  const std::string text = "var age = 0; function update(t) if (++age > 1 && FlxG.keys.justPressed.ESCAPE) close();";
  write("data/states/Own.hx", text);
  for (const char* menu : {"new ModSubState('Own')", "new Menu()"}) {
    SCOPED_TRACE(menu);
    write("songs/quick/scripts/song.hx", "import flixel.FlxSubState; class Menu extends FlxSubState { " + text + R"( }
        function postUpdate(t) nowhere.nothing();
        function onGamePause(event) {
          event.cancel();
          new FlxTimer().start(0.1, function(timer) {
            persistentUpdate = false;
            openSubState()" + menu + R"();
          });
        })");
    song();
    for (bool isOpen : {true, false, true}) {
      press(SDLK_ESCAPE);
      frames(10);
      EXPECT_FALSE(isTop<PauseSubState>());
      EXPECT_EQ(isTop<PlayState>(), !isOpen);
    }
  }
}

TEST_F(StuckTest, WhoFailsTakesNothingFromTheOthers) {
  write("songs/all.hx", "function postUpdate(t) nowhere.nothing();");
  write("songs/quick/scripts/song.hx", "function onGamePause(event) event.cancel();");
  song();
  for (int i = 0; i < 3; ++i) {
    press(SDLK_ESCAPE);
    frames(5);
    EXPECT_TRUE(isTop<PlayState>()) << i;
  }
}

TEST_F(StuckTest, EscapeAloneLeadsOutSinceScriptsMayReadTheOthers) {
  const std::string fails = "function postUpdate(t) nowhere.nothing();";
  FlxG::keys->enabled = false;
  write("data/states/Own.hx", "function update(t) nowhere.nothing();");
  open(make<ModState>("Own"));
  for (int key : {SDLK_RETURN, SDLK_ESCAPE}) {
    press(key);
    EXPECT_EQ(FlxG::keys->enabled, key == SDLK_ESCAPE);
  }
  write("data/states/MainMenuState.hx", fails + "function onSelectItem(event) event.cancel();");
  write("data/states/StoryMenuState.hx", fails + "function postCreate() canSelect = false;");
  skipCurtain();
  const Ref<MainMenuState> boards = open(make<MainMenuState>());
  press(SDLK_RETURN);
  frames(90);
  press(SDLK_DOWN);
  EXPECT_EQ(boards->curSelected, 0);
  skipCurtain();
  open(make<menus::StoryMenuState>());
  press(SDLK_RETURN);
  frames(90);
  EXPECT_TRUE(isTop<menus::StoryMenuState>());

  write("songs/quick/scripts/song.hx",
        "function postUpdate(t) if (!inCutscene) { inCutscene = true; nowhere.nothing(); }");
  song();
  press(SDLK_RETURN);
  frames(10);
  EXPECT_TRUE(isTop<PlayState>());
  press(SDLK_ESCAPE);
  frames(10);
  EXPECT_TRUE(isTop<PauseSubState>());

  write("songs/quick/scripts/song.hx", R"(import jivo.menus.PauseSubState; import jivo.game.GameOverSubstate;
        PauseSubState.script = GameOverSubstate.script = "data/own";)");
  write("data/own.hx", "function create(event) event.cancel();");
  for (bool lost : {false, true}) {
    SCOPED_TRACE(lost);
    song();
    lost ? PlayState::instance->gameOver() : PlayState::instance->pauseGame();
    frames(10);
    const Ref<flixel::FlxState> menu = top();
    press(SDLK_RETURN);
    frames(90);
    EXPECT_EQ(top(), menu);
    press(SDLK_ESCAPE);
    EXPECT_TRUE(until([&] { return top() != menu; }));
  }
  PauseSubState::script = game::GameOverSubstate::script = "";
}

TEST_F(StuckTest, WhatScriptsLockOrReplaceStaysSoThoughTheyFailNowAndThen) {
  const std::string fails = "function beatHit(beat) nowhere.nothing(); function postUpdate(t) nowhere.nothing();";
  write("data/states/FreeplayState.hx", fails + "function onSelect(event) event.cancel();");
  write("data/states/StoryMenuState.hx", fails + "function onWeekSelect(event) event.cancel();");
  const Ref<flixel::FlxState> menus[] = {make<menus::FreeplayState>(), make<menus::StoryMenuState>()};
  for (const Ref<flixel::FlxState>& menu : menus) {
    SCOPED_TRACE(menu->getClass()->name().str());
    skipCurtain();
    open(menu);
    for (int i = 0; i < 2; ++i) {
      frames(5);
      press(SDLK_RETURN);
      frames(90);
    }
    EXPECT_EQ(FlxG::state, menu);
  }
  write("data/states/Own.hx", "function update(t) {}");
  write("songs/quick/scripts/song.hx", fails + R"(
        import jivo.game.GameOverSubstate; import jivo.menus.PauseSubState;
        function onSubstateOpen(event) {
          if (Std.isOfType(event.substate, GameOverSubstate)) event.cancel();
          if (!Std.isOfType(event.substate, PauseSubState)) return;
          event.cancel();
          openSubState(new ModSubState("Own"));
        })");
  song();
  for (int i = 0; i < 2; ++i) {
    PlayState::instance->gameOver();
    frames(5);
    EXPECT_TRUE(isTop<PlayState>());
    press(SDLK_ESCAPE);
    frames(5);
    EXPECT_TRUE(isTop<ModSubState>());
    PlayState::instance->closeSubState();
    frames(5);
  }
}

TEST_F(StuckTest, AKeyThatAScriptReadsIsItsAlone) {
  write("songs/quick/scripts/song.hx", R"(function onStartCountdown(event) event.cancel();
        function update(t) {
          canPause = controls.PAUSE;
          if (!startedCountdown && controls.ACCEPT) startCountdown();
        })");
  song();
  press(SDLK_RETURN);
  frames(5);
  EXPECT_TRUE(PlayState::instance->startedCountdown);
  EXPECT_TRUE(isTop<PlayState>());
  press(SDLK_RETURN);
  frames(5);
  EXPECT_TRUE(isTop<PauseSubState>());

  write("data/states/MainMenuState.hx", "function postCreate() selectedSomethin = true;");
  skipCurtain();
  const Ref<MainMenuState> menu = open(make<MainMenuState>());
  press(SDLK_DOWN);
  EXPECT_EQ(menu->curSelected, 0);
}

TEST_F(StuckTest, F5ReadsTheScriptOfWhatLiesOverASongAgain) {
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
    if (script.ends_with("dialogue.hx")) write("songs/quick/dialogue.xml", "<dialogue><line>One</line></dialogue>");
    write(script, "function create(event) event.cancel();");
    song();
    opening();
    frames(10);
    ASSERT_FALSE(isTop<PlayState>());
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
    for (const std::string& file : files) write(file, "function update(elapsed) {");
    song();
    if (isPaused) press(SDLK_ESCAPE);
    write(files[0], "function update(elapsed) health = 0.5;");
    write(files[1], "function update(elapsed) songScore = 25;");
    write(files[2], "function update(elapsed) visible = false;");
    press(SDLK_F5);
    if (isPaused) {
      EXPECT_TRUE(isTop<PauseSubState>());
      press(SDLK_ESCAPE);
    }
    frames(10);
    EXPECT_EQ(PlayState::instance->health, 0.5);
    EXPECT_EQ(PlayState::instance->songScore, 25);
    EXPECT_FALSE(PlayState::instance->boyfriend->visible);
  }
}

TEST_F(StuckTest, AfterF5ThePauseMenuLeadsOutOfASongThatWaitsForTheOldScript) {
  for (const char* text :
       {"function onStartCountdown(event) event.cancel();", "function postCreate() inCutscene = true;"}) {
    SCOPED_TRACE(text);
    write("songs/quick/scripts/song.hx", text);
    song();
    press(SDLK_ESCAPE);
    frames(5);
    EXPECT_TRUE(isTop<PlayState>());
    write("songs/quick/scripts/song.hx", "function update(elapsed) health = 0.5;");
    press(SDLK_F5);
    EXPECT_EQ(PlayState::instance->health, 0.5);
    press(SDLK_ESCAPE);
    frames(5);
    EXPECT_TRUE(isTop<PauseSubState>());
  }
}

TEST_F(StuckTest, AfterF5TheKeysLeadOutOfASceneThatWaitsForTheOldScript) {
  write("songs/quick/dialogue.xml", "<dialogue><line>One</line></dialogue>");
  const struct {
    const char *script, *text;
  } rows[] = {{"cutscene.hx", "function craete() close();"},
              {"dialogue.hx", "function postNext(first) canProceed = false;"}};
  const auto tryKeys = [] {
    for (int key : {SDLK_ESCAPE, SDLK_RETURN, SDLK_RETURN}) {
      press(key);
      frames(20);
    }
    return PlayState::instance->startedCountdown;
  };
  for (const auto& [script, text] : rows) {
    SCOPED_TRACE(text);
    const std::string file = std::string("songs/quick/") + script;
    write(file, text);
    song();
    EXPECT_FALSE(tryKeys());
    press(SDLK_F5);
    EXPECT_TRUE(tryKeys() || until([] { return PlayState::instance->startedCountdown; }));
    remove(file);
  }
}

TEST_F(StuckTest, WhoRefusesForAScreenThatNobodyRunsRefusesNothing) {
  const auto refusing = [](const std::string& event, const std::string& menu) {
    return "class Menu extends jivo.backend.MusicBeatSubstate { override function update(t) nowhere(); }\nfunction " +
           event + "(event) { event.cancel(); persistentUpdate = false; openSubState(new " + menu + "); }";
  };
  const std::string song = "songs/quick/scripts/song.hx", own = "data/states/Own.hx", works = "function update(t) {}";
  const struct {
    std::string file, event;
    std::function<bool()> isOut;
  } rows[] = {{song, "onGamePause", [] { return isTop<PauseSubState>(); }},
              {song, "onGameOver", [] { return isTop<game::GameOverSubstate>(); }},
              {"data/states/OptionsMenu.hx", "onStateSwitch", [] { return !now<options::OptionsMenu>(); }}};
  for (const auto& [file, event, isOut] : rows)
    for (const std::string& text :
         {"", "function create() {", "function update(t) nowhere();", "Menu", works.c_str()}) {
      SCOPED_TRACE(event + ": " + text);
      write(file, refusing(event, text == "Menu" ? "Menu()" : "ModSubState('Own')"));
      if (!text.empty()) write(own, text);
      if (file == song)
        this->song();
      else
        skipCurtain(), open(make<options::OptionsMenu>()), frames(5);
      if (event == "onGameOver") PlayState::instance->health = 0, frames(5);
      for (int i = 0; i < 3 && !isOut(); ++i) press(SDLK_ESCAPE), frames(60);
      EXPECT_EQ(isOut(), text != works);
      remove(file);
      if (!text.empty()) remove(own);
    }

  write(song, refusing("onStartCountdown", "ModSubState('Own')"));
  this->song();
  press(SDLK_ESCAPE);
  frames(5);
  EXPECT_TRUE(isTop<PauseSubState>());

  write("data/states/MainMenuState.hx", refusing("onSelectItem", "ModSubState('Own')"));
  skipCurtain();
  open(make<MainMenuState>());
  press(SDLK_RETURN);
  frames(90);
  for (int i = 0; i < 2; ++i) press(SDLK_ESCAPE), frames(60);
  EXPECT_FALSE(now<MainMenuState>());
}

TEST_F(StuckTest, ACutsceneWithNothingToRunIsPassedOver) {
  write("songs/quick/dialogue.xml", "<dialogue><line>One</line></dialogue>");
  for (const char* text : {"", "// later\n", "function create() {"}) {
    SCOPED_TRACE(text);
    write("songs/quick/cutscene.hx", text);
    song();
    EXPECT_TRUE(isTop<game::cutscenes::DialogueCutscene>());
  }
}

TEST_F(StuckTest, ABoardThatNobodyOpensLeavesTheKeys) {
  write("data/config/menuItems.txt", "encore\ncredits");
  write("data/states/MainMenuState.hx", "function onSelectItem(event) if (event.name == 'other') event.cancel();");
  skipCurtain();
  Ref<MainMenuState> menu = open(make<MainMenuState>());
  press(SDLK_RETURN);
  EXPECT_FALSE(until([&] { return now<MainMenuState>().get() != menu.get(); }));
  EXPECT_TRUE(menu->selectedSomethin);
  press(SDLK_DOWN);
  EXPECT_EQ(menu->curSelected, 1);
  press(SDLK_RETURN);
  EXPECT_TRUE(until([] { return !now<MainMenuState>(); }));
}

TEST_F(StuckTest, F5WakesAMainMenuWhoseScriptForgotIt) {
  write("data/states/MainMenuState.hx", "function onSelectItem(event) event.cancel();");
  skipCurtain();
  Ref<MainMenuState> menu = open(make<MainMenuState>());
  press(SDLK_RETURN);
  frames(70);
  press(SDLK_DOWN);
  EXPECT_EQ(menu->curSelected, 0);
  press(SDLK_F5);
  press(SDLK_DOWN);
  EXPECT_EQ(menu->curSelected, 1);
}

// It comes back at every start, and Escape leads to it again.
TEST_F(StuckTest, FromADeadMainMenuOneGetsToAnotherMod) {
  const struct {
    const char* script;
    int key;  // what the player has bound for it, 0 for none
  } rows[] = {{"", SDLK_TAB}, {"function create() nowhere.nothing(); function update(t) {}", SDLK_TAB}, {"", 0}};
  for (const auto& [script, key] : rows) {
    SCOPED_TRACE(script + std::to_string(key));
    write("data/states/Own.hx", script);
    options::Options::P1_SWITCHMOD = Array<int>{key};
    options::Options::applyKeybinds();
    skipCurtain();
    open(make<ModState>("Own"));
    frames(5);
    press(SDLK_TAB);
    frames(5);
    EXPECT_TRUE(isTop<menus::ModSwitchMenu>());
  }
}

}  // namespace
}  // namespace jivo
