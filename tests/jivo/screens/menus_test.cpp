// The screens from the game's start to its main menu, by keys.
#include "flixel/math/FlxRandom.h"
#include "flixel/sound/FlxSound.h"
#include "jivo/ModScreen.h"
#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/scripting/GlobalScript.h"
#include "jivo/backend/system/MainState.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/game/PlayState.h"
#include "jivo/menus/AltPauseState.h"
#include "jivo/menus/BetaWarningState.h"
#include "jivo/menus/MainMenuState.h"
#include "jivo/menus/ModSwitchMenu.h"
#include "jivo/menus/ModsState.h"
#include "jivo/menus/PauseSubState.h"
#include "jivo/menus/PlaytestingWarningSubstate.h"
#include "jivo/menus/TitleState.h"
#include "jivo/menus/ui/Alphabet.h"

namespace jivo::menus {
namespace {

using flixel::FlxG;

// Adds one reader for the intro to the common screen fixture. Statics such as
// TitleState::initialized outlive a screen, so a test that needs the intro clears that flag before
// it opens one.
class MenusTest : public ScreenTest {
 protected:
  // What the intro shows: its texts, and "#" for a picture.
  static std::string intro(const Ref<TitleState>& title) {
    // The cast gives null for a member that is not an Alphabet, which is how a picture becomes
    // "#". The bar is added only once there is something before it, so an empty group gives "".
    std::string all;
    for (const Ref<flixel::FlxBasic>& member : title->textGroup->members) {
      Ref<ui::Alphabet> line = member.as<ui::Alphabet>();
      all += (all.empty() ? "" : "|") + (line ? line->text.str() : "#");
    }
    return all;
  }
};

TEST_F(MenusTest, FromTheNoticeToTheMainMenuAndBack) {
  TitleState::initialized = false;
  open(make<BetaWarningState>());
  press(SDLK_RETURN);
  EXPECT_TRUE(now<BetaWarningState>()) << "it flashes and fades";
  // The first key leaves the notice up while it fades. The second cuts that short, so two frames
  // are enough to reach the title.
  press(SDLK_RETURN);
  frames(2);
  Ref<TitleState> title = now<TitleState>();
  ASSERT_TRUE(title);
  songAt(0);  // the intro waits for nobody, however slow the machine is
  EXPECT_FALSE(title->skippedIntro);
  // One key means three things here, by the title's state: it ends the intro, then starts the way
  // to the menu, then hurries it.
  press(SDLK_RETURN);
  EXPECT_TRUE(title->skippedIntro);
  EXPECT_FALSE(title->transitioning);
  press(SDLK_RETURN);
  EXPECT_TRUE(title->transitioning);
  press(SDLK_RETURN);  // at once, and the two seconds that wait behind the curtain bring no second switch
  ASSERT_TRUE(until([] { return !!now<MainMenuState>(); }));
  // Kept to compare pointers after 200 frames: a second switch would bring another menu of the
  // same type, which a check of the type alone would not notice.
  Ref<MainMenuState> menu = now<MainMenuState>();
  frames(200);
  EXPECT_TRUE(now<MainMenuState>().get() == menu.get());

  // Flixel's remove leaves a null in the slot unless told to splice, so the next board is still
  // members[1], and the menu's way out has to pass over the gap.
  menu->menuItems->remove(menu->menuItems->members[0]);  // as a script may do
  press(SDLK_BACKSPACE);
  frames(10);
  EXPECT_LT(menu->menuItems->members[1].as<flixel::FlxSprite>()->alpha, 0.5) << "the boards go out behind the curtain";
  ASSERT_TRUE(until([] { return !!now<TitleState>(); }));
  EXPECT_TRUE(now<TitleState>()->skippedIntro) << "the intro comes once";
}

TEST_F(MenusTest, WithFlashingOffLightsComeSlowly) {
  TitleState::initialized = false;
  options::Options::flashingMenu = false;
  Ref<TitleState> title = open(make<TitleState>());
  // The stronger of the camera's two overlays, whether flash or fade: 0 leaves the picture bare, 1
  // covers it whole.
  const auto white = [] { return std::max(FlxG::camera->_fxFlashAlpha, FlxG::camera->_fxFadeAlpha); };
  press(SDLK_RETURN);  // the intro ends: out of the dark
  EXPECT_EQ(FlxG::camera->_fxFadeColor, static_cast<int>(0xff000000));
  EXPECT_TRUE(until([&] { return white() == 0; }));
  press(SDLK_RETURN);
  EXPECT_TRUE(title->transitioning);
  // A flash would begin at full strength, so a value near 0 right after the key shows that the
  // light is still rising.
  EXPECT_LT(white(), 0.1);
  double most = 0;
  // The comma notes the peak before each look at the current screen. The peak has to be exactly 1,
  // so the light still covers the picture before the menu comes.
  EXPECT_TRUE(until([&] { return most = std::max(most, white()), !!now<MainMenuState>(); }));
  EXPECT_EQ(most, 1);
}

TEST_F(MenusTest, AModsBrokenLettersAreTheGames) {
  const Mod mod;
  const auto isWritten = []() -> bool { return make<ui::Alphabet>(0.0, 0.0, "a")->members.get()[0]->visible; };
  // Two kinds of broken file: this one parses but has no letters, and is taken as it is, so "a"
  // stays unseen. The next one does not parse, and the game's own letters step in.
  mod.write("data/alphabet.xml", "<alphabet/>");
  EXPECT_FALSE(isWritten());
  mod.write("data/alphabet.xml", "<alphabet");
  ui::AlphaCharacter::__alphaPath = nullptr;  // as at the next start
  EXPECT_TRUE(isWritten());
}

TEST_F(MenusTest, IntroShowsItsTextsOnTheirBeats) {
  TitleState::initialized = false;
  Ref<TitleState> title = open(make<TitleState>());
  songAt(0);
  // {introText1} and {introText2} stand for these two, so the line for beat 2 ends in "twoonetwo".
  // There is no third text, so {introText3} stays as written.
  title->curWacky = {"one", "two"};
  const Record picture{{"path", "menus/titlescreen/brevane_logo"}, {"scale", "none"}};
  title->titleLines.set(2, make<IntroText>(Array<Value>{"a {introText2}{introText1}{introText2}", "{introText3}"}));
  // Only texts and records with a path are shown. The record without one, the number and the null
  // are passed over, which leaves "b|#|c".
  title->titleLines.set(3, make<IntroText>(Array<Value>{"b", picture, Record{{"name", "x"}}, 7, nullptr, "c"}));
  title->titleLines.set(4, make<IntroText>());
  const char* shown[] = {"a twoonetwo|{introText3}", "b|#|c", ""};
  for (int beat = 2; beat <= 4; ++beat) {
    title->beatHit(beat);
    EXPECT_EQ(intro(title), shown[beat - 2]);
    if (beat == 3) {
      EXPECT_GT(title->textGroup->members[1].as<flixel::FlxSprite>()->width, 100) << "a scale that is none";
    }
  }
  // A single line starts at y 200. With 6 or 9 the start has to move so that the last line still
  // ends within the screen, but never above its top edge.
  for (int lines : {1, 6, 9}) {
    auto all = Array<Value>::make();
    for (int i = 0; i < lines; ++i) all.push("line");
    make<IntroText>(all)->show();
    const auto shown = title->textGroup->members.as<Ref<flixel::FlxSprite>>();
    EXPECT_EQ(shown[0]->y == 200, lines == 1);
    EXPECT_GE(shown[0]->y, 0);
    EXPECT_LE(shown.last()->y + shown.last()->height, FlxG::height);
  }
  title->titleLength = 6;
  title->beatHit(6);
  EXPECT_TRUE(title->skippedIntro);
  // With another screen open there is no title to put the lines into, so show() has to throw.
  open(make<flixel::FlxState>());
  EXPECT_ANY_THROW(make<IntroText>()->show());
}

TEST_F(MenusTest, MainMenuMovesChoosesAndNeverLocksUp) {
  Ref<MainMenuState> menu = open(make<MainMenuState>());
  ASSERT_EQ(menu->menuItems->length, 4);
  // The choice wraps at both ends of the four items: up from 0 gives 3, down from 3 gives 0.
  press(SDLK_UP);
  EXPECT_EQ(menu->curSelected, 3);
  press(SDLK_DOWN);
  EXPECT_EQ(menu->curSelected, 0);

  // The first name is unknown to the engine and the rest are known. Had the key down moved the
  // choice during the flicker, a real screen would open and the checks below would fail.
  menu->optionShit = {"a mod's own", "options", "options", "options"};
  press(SDLK_RETURN);
  press(SDLK_DOWN);
  EXPECT_EQ(menu->curSelected, 0) << "while the chosen one flickers";
  frames(80);
  EXPECT_TRUE(menu->selectedSomethin) << "a script opens what the engine doesn't know";
  EXPECT_TRUE(menu->menuItems->members[0]->visible) << "until then its board hangs there again";

  menu = make<MainMenuState>();
  // Emptied before the menu opens, so it is built without items. Moving and choosing then have
  // nothing to wrap round or pick, and must not set selectedSomethin, or the way back would be
  // shut.
  menu->optionShit = Array<String>::make();
  open(menu);
  press(SDLK_DOWN);
  press(SDLK_RETURN);
  EXPECT_FALSE(menu->selectedSomethin);
  press(SDLK_BACKSPACE);
  EXPECT_TRUE(until([] { return !!now<TitleState>(); }));
}

TEST_F(MenusTest, ModSwitcherStartsTheGameAgainWithTheMod) {
  using backend::assets::ModsFolder;
  // mkdtemp writes the folder's real name over the X's, so it needs an array that can be changed,
  // not a literal.
  char mods[] = "/tmp/vantor-mods-XXXXXX";
  const std::string folder = mkdtemp(mods);
  std::filesystem::create_directories(folder + "/alpha");
  // A zip counts as a mod like a folder does, and its ending is cut off in capitals too: the list
  // shows "beta".
  files::write(folder + "/beta.ZIP", "");
  const std::string longest(100, 'm');
  std::filesystem::create_directories(folder + "/" + longest);
  const String before = std::exchange(ModsFolder::modsPath, String(folder + "/"));

  Ref<MainMenuState> menu = open(make<MainMenuState>());
  press(SDLK_TAB);
  Ref<ModSwitchMenu> list = Ref<flixel::FlxSubState>(menu->subState).as<ModSwitchMenu>();
  ASSERT_TRUE(list);
  // The last entry is a null, which join writes as "null": it stands for playing without a mod. Up
  // from 0 therefore wraps to 3.
  EXPECT_EQ(list->mods.join(","), String("alpha,beta," + longest + ",null"));
  EXPECT_LT(list->alphabets->members[2].as<ui::Alphabet>()->width, FlxG::width - 130);
  press(SDLK_UP);
  EXPECT_EQ(list->curSelected, 3);
  press(SDLK_BACKSPACE);
  frame();
  EXPECT_FALSE(menu->subState);

  // This variable names the screen that a restart opens. Without it the game goes its usual way,
  // through the notice; it is set again at the end for the tests that follow.
  unsetenv("VANTOR_STATE");
  backend::system::MainState::betaWarningShown = false;
  press(SDLK_TAB);
  press(SDLK_RETURN);
  EXPECT_TRUE(until([] { return !!now<BetaWarningState>(); }));
  EXPECT_EQ(ModsFolder::currentModFolder, "alpha");

  // Set as if the title had been seen, so the check below proves that switching mods brings the
  // intro back.
  TitleState::initialized = true;
  // The old path returns before the switch, so the game starts again from its own folder, and the
  // temporary one is removed only after that.
  ModsFolder::modsPath = before;
  ModsFolder::switchMod(nullptr);
  EXPECT_TRUE(until([] { return !!now<TitleState>(); })) << "the notice comes once";
  EXPECT_TRUE(now<TitleState>() && !now<TitleState>()->skippedIntro);
  setenv("VANTOR_STATE", "flixel.FlxState", 1);
  std::filesystem::remove_all(folder);
}

// Else a script would find in them that it has added its listeners, but those are gone.
TEST_F(MenusTest, AModThatThePlayerChoosesAgainStartsWithoutItsStaticVariables) {
  using backend::scripting::GlobalScript;
  using backend::scripting::Script;
  const std::function<void()> ways[] = {[] {
                                          open(make<MainMenuState>());
                                          press(SDLK_TAB);
                                          press(SDLK_UP);  // to play without any, as now
                                          press(SDLK_RETURN);
                                        },
                                        [] {
                                          open(make<ModsState>());
                                          press(SDLK_F5);
                                          EXPECT_FALSE(GlobalScript::scripts) << "F5 runs them again";
                                          press(SDLK_BACKSPACE);
                                        }};
  for (const auto& choose : ways) {
    Script::staticVariables.set("listening", true);
    choose();
    // Compared by the class's name, since other screens derive from FlxState and would pass a
    // check of the type.
    EXPECT_TRUE(until([] { return FlxG::state->getClass()->name() == "flixel.FlxState"; }));
    EXPECT_FALSE(Script::staticVariables.exists("listening"));
    EXPECT_TRUE(GlobalScript::scripts);
  }
}

TEST_F(MenusTest, WarningOfUnsavedChangesRunsTheChosenButtonOnce) {
  Ref<MainMenuState> below = open(make<MainMenuState>());
  // A screen has one place for a substate, so the curtain must have left it before the warning is
  // opened.
  until([&] { return !below->subState; });  // the curtain
  std::string pressed;
  auto button = [&](const char* name) {
    return Record{{"label", name}, {"onClick", Function([&pressed, name](Value) { pressed += name; })}};
  };
  const int cameras = FlxG::cameras->list.length();
  // Holds the menu below still, so the keys meant for the warning do not move it as well.
  below->persistentUpdate = false;
  hold(SDLK_RETURN);
  below->openSubState(make<PlaytestingWarningSubstate>(false, Array<Record>{button("a"), button("b"), button("c")}));
  frame();
  EXPECT_EQ(pressed, "") << "the key that opened it";
  release(SDLK_RETURN);
  frame();
  // Two steps to the right reach "b" only from the last button, by way of the wrap: c, a, b. The
  // string also counts: a button run twice would give "bb".
  press(SDLK_RIGHT);
  press(SDLK_RIGHT);
  press(SDLK_RETURN);
  EXPECT_EQ(pressed, "b");
  frame();
  EXPECT_FALSE(below->subState);
  EXPECT_EQ(FlxG::cameras->list.length(), cameras);
}

TEST_F(MenusTest, APausedSongGoesOnByItsRowAndStaysDarkWhenItIsLeft) {
  using game::PlayState;
  PlayState::loadSong("tutorial");
  Ref<PlayState> song = make<PlayState>();
  // Otherwise a rare draw could open AltPauseState in place of the menu tested here.
  song->allowAltPause = false;
  open(song);
  until([&] { return !song->subState; });
  auto paused = [&] { return Ref<flixel::FlxSubState>(song->subState).as<PauseSubState>(); };
  press(SDLK_ESCAPE);
  ASSERT_TRUE(paused());
  EXPECT_EQ(paused()->pauseMusic->group, FlxG::sound->defaultMusicGroup);
  press(SDLK_ESCAPE);
  frames(2);
  ASSERT_TRUE(paused()) << "the menu has no key for the way back";
  press(SDLK_RETURN);
  frames(2);
  EXPECT_FALSE(song->subState);

  // The held key must not move the new menu's choice. From row 0, the later key up wraps to the
  // last row, the exit; from row 1 it would only reach row 0, which resumes the song.
  hold(SDLK_DOWN);  // for a note
  press(SDLK_ESCAPE);
  release(SDLK_DOWN);
  ASSERT_TRUE(paused());
  frames(60);
  auto light = [] {  // of a place that the curtain reaches late, beside the menu
    stage->drawWindow();
    Ref<openfl::Image> picture = openfl::screen(1280, 720);
    // The pixel at x 1200, y 700 of a picture 1280 wide; the shift and mask keep one colour byte,
    // 0 to 255.
    return static_cast<int>(picture->pixels()[700 * 1280 + 1200] >> 8 & 255);
  };
  const int dark = light();
  press(SDLK_UP);
  press(SDLK_RETURN);  // Exit to menu
  EXPECT_FALSE(paused());
  EXPECT_NEAR(light(), dark, 3);
}

TEST_F(MenusTest, OtherPauseScreenGuardsAChartOnTrialAfterTheSongIsGone) {
  using editors::SaveWarning;
  using game::PlayState;
  PlayState::loadSong("tutorial");
  Ref<PlayState> song = open(make<PlayState>());
  until([&] { return !song->subState; });
  int saved = 0;
  PlayState::chartingMode = true;
  SaveWarning::showWarning = true;
  // These statics carry the warning over to the other pause screen. saveWarn is bound to the
  // song's screen, which has been replaced by the time it is called.
  SaveWarning::selectionClass = classOf<TitleState>();
  SaveWarning::saveFunc = Function([&] { ++saved; });
  SaveWarning::warningFunc = Function(song, &PlayState::saveWarn);

  int lucky = 1;  // it comes once in a thousand
  while (FlxG::random->initialSeed = lucky, FlxG::random->float_(0, 100) >= 0.1) ++lucky;
  // The draw in the loop has moved the generator on. Setting the seed again makes pauseGame get
  // the same first number, below 0.1 out of 100.
  FlxG::random->initialSeed = lucky;
  song->pauseGame();
  ASSERT_TRUE(until([] { return !!now<AltPauseState>(); }));
  Ref<AltPauseState> pause = now<AltPauseState>();
  until([&] { return !pause->subState; });
  EXPECT_TRUE(pause->replaySelect);
  press(SDLK_LEFT);
  EXPECT_FALSE(pause->replaySelect);

  // The warning starts on Cancel, which must leave the pause screen ready to ask again. One step
  // left from there is the button that saves, so the count ends at 1.
  press(SDLK_RETURN);
  ASSERT_TRUE(Ref<flixel::FlxSubState>(pause->subState).as<PlaytestingWarningSubstate>());
  press(SDLK_RETURN);  // Cancel
  frame();
  EXPECT_FALSE(pause->subState);
  press(SDLK_RETURN);
  press(SDLK_LEFT);
  press(SDLK_RETURN);  // Save & Exit To Menu
  EXPECT_EQ(saved, 1);
  EXPECT_TRUE(until([] { return !!now<TitleState>(); }));
  EXPECT_FALSE(SaveWarning::showWarning);
  // A static, so it would stay on for later tests.
  PlayState::chartingMode = false;
}

}  // namespace
}  // namespace jivo::menus
