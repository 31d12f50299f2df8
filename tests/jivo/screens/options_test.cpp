// The menus made of option screens: moving through them, what the options do, and the ways out.
#include "jivo/options/Options.h"
#include "flixel/input/keyboard/FlxKey.h"
#include "flixel/util/FlxSave.h"
#include "jivo/ModScreen.h"
#include "jivo/backend/JivoText.h"
#include "jivo/backend/MusicBeatState.h"
#include "jivo/backend/scripting/ModSubState.h"
#include "jivo/backend/system/MainState.h"
#include "jivo/menus/MainMenuState.h"
#include "jivo/options/OptionsMenu.h"
#include "jivo/options/OptionsScreen.h"
#include "jivo/options/OptionsTree.h"
#include "jivo/options/PlayerSettings.h"
#include "jivo/options/keybinds/KeybindSetting.h"
#include "jivo/options/keybinds/KeybindsOptions.h"
#include "jivo/options/type/ArrayOption.h"
#include "jivo/options/type/NumOption.h"
#include "jivo/options/type/TextOption.h"
#include "jivo/savedata/JivoSave.h"

namespace jivo {
namespace {

using backend::assets::Paths;
using flixel::input::keyboard::FlxKey;
using options::Options;
using options::OptionsMenu;
using options::OptionsScreen;
using options::PlayerSettings;
using options::TreeMenu;
using options::keybinds::KeybindSetting;
using options::keybinds::KeybindsOptions;
using options::type::ArrayOption;
using options::type::NumOption;
using options::type::OptionType;
using options::type::TextOption;

// "First" opens a second screen, "Second" does nothing.
class TwoLevels : public TreeMenu {
 public:
  // The base goes first, and main, the bottom screen of the tree, is given afterwards.
  void create() override {
    TreeMenu::create();
    auto deeper = [this] { optionsTree->add(make<OptionsScreen>("Deeper", "Nothing here.")); };
    main = make<OptionsScreen>("Top", "Choose.",
                               Array<Ref<OptionType>>{make<TextOption>("First", "Goes on.", Function(deeper)),
                                                      make<TextOption>("Second", "")});
  }
};

class OptionMenus : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    // Static, so it would outlive a test and decide where the next one's way back leads.
    TreeMenu::lastState = nullptr;
  }
  static void keys(std::initializer_list<int> all) {
    for (int key : all) press(key);
  }
  static String path(const Ref<TreeMenu>& menu) { return menu->pathLabel->text; }
  // The row under the cursor of whichever screen lies on top, so it follows every screen that
  // opens or closes.
  static Ref<OptionType> chosen(const Ref<TreeMenu>& menu) {
    Ref<OptionsScreen> screen = menu->optionsTree->top();
    return screen->get_members()[screen->curSelected].as<OptionType>();
  }
  // What the next start of the game will read.
  static Record stored(const char* name, const char* folder) {
    auto save = make<flixel::util::FlxSave>();
    save->bind(name, folder);
    return save->data;
  }
};

TEST_F(OptionMenus, ATreeLeadsInAndOutByKeysAndByMouse) {
  for (bool mouse : {false, true}) {
    // For the mouse the place of the click does not matter here; a click accepts the chosen row
    // and the wheel moves between rows.
    auto accept = [&] { mouse ? click(900, 600) : press(SDLK_RETURN); };
    auto back = [&] { mouse ? rightClick() : press(SDLK_BACKSPACE); };
    auto down = [&] { mouse ? turnWheel(-1) : press(SDLK_DOWN); };
    Ref<TreeMenu> menu = open(make<TwoLevels>());
    EXPECT_EQ(path(menu), "Top > ");
    EXPECT_EQ(menu->pathDesc->text, "Choose.\nGoes on.");
    down();
    // "Second" has an empty description, so only the screen's own line is left.
    EXPECT_EQ(menu->pathDesc->text, "Choose.");
    down();  // round to the first
    accept();
    EXPECT_EQ(path(menu), "Top > Deeper > ");
    // Each deeper screen lies one screen width further to the right, and the camera slides over to
    // it.
    EXPECT_TRUE(until([] { return FlxG::camera->scroll->x == FlxG::width; }));
    // The second screen has no rows, so accepting must neither do anything nor fail.
    accept();  // nobody there to hear it
    back();
    EXPECT_EQ(path(menu), "Top > ");
    back();
    EXPECT_TRUE(until([&] { return menu->destroyed; }));
    // The menu was opened from a plain state and returns to that class. The remembered class is
    // used up by the return.
    EXPECT_EQ(FlxG::state->getClass(), classOf<flixel::FlxState>());
    EXPECT_FALSE(TreeMenu::lastState);
  }
}

TEST_F(OptionMenus, TheBarStaysWholeWhenTheScreenZooms) {
  Ref<TreeMenu> menu = open(make<TwoLevels>());
  // Waits until the camera stands still and the opening transition is gone, as either would change
  // the picture between the two shots.
  until([&] { return FlxG::camera->scroll->x == 0 && !menu->subState; });
  auto bar = [&] {
    stage->drawWindow();
    return openfl::screen(1280, static_cast<int>(menu->pathBG->height));
  };
  const Ref<openfl::Image> before = bar();
  // Only the bar is compared, so the rest of the screen is free to zoom.
  FlxG::camera->zoom = 1.03;
  frame();
  EXPECT_LT(openfl::difference(bar(), before), 0.001);
}

TEST_F(OptionMenus, ARefusedSwitchCanBeAskedForAgain) {
  class Stubborn : public TwoLevels {
   public:
    bool stays = true;
    bool switchTo(const Ref<flixel::FlxState>& next) override {
      // The first call answers false without asking the base, every later one passes through. A
      // menu that locked itself at the first try would never get to the second.
      return !std::exchange(stays, false) && TwoLevels::switchTo(next);
    }
  };
  TreeMenu::lastState = classOf<options::type::TextOption>();  // no screen at all: then the main menu
  Ref<TreeMenu> menu = open(make<Stubborn>());
  press(SDLK_BACKSPACE);
  frames(30);
  EXPECT_FALSE(menu->destroyed);
  press(SDLK_BACKSPACE);
  EXPECT_TRUE(until([&] { return menu->destroyed; }));
  EXPECT_EQ(FlxG::state->getClass(), classOf<menus::MainMenuState>());
}

// An option that leaves its screen with the key that is also the way back must not leave the one below as well.
TEST_F(OptionMenus, OneKeyClosesOneScreen) {
  // Only player 1 is changed, with the same key for going on and going back. Nothing takes effect
  // before applyKeybinds.
  Options::P1_ACCEPT = Options::P1_BACK = {FlxKey::X};
  Options::applyKeybinds();
  Ref<TreeMenu> menu = open(make<TwoLevels>());
  auto away = [&] { menu->optionsTree->top()->close(); };
  menu->optionsTree->add(
      make<OptionsScreen>("Over it", "", Array<Ref<OptionType>>{make<TextOption>("Away", "", Function(away))}));
  // This press runs the option, which closes its screen, and is the way back in the same frame.
  // "Top" must still be there afterwards.
  press(SDLK_x);
  EXPECT_EQ(path(menu), "Top > ");
}

TEST_F(OptionMenus, ChangesCountAtOnceAndAreStoredWhenOneLeaves) {
  Ref<OptionsMenu> menu = open(make<OptionsMenu>());
  EXPECT_EQ(path(menu), "Options > ");
  // The first row of the menu opens the key bindings, so one step down leads to Gameplay, whose
  // first row is Downscroll.
  keys({SDLK_DOWN, SDLK_RETURN, SDLK_RETURN});  // Gameplay, Downscroll
  EXPECT_EQ(path(menu), "Options > Gameplay > ");
  EXPECT_TRUE(Options::downscroll);
  // Two steps right and one left give an offset of 1, both in the option and in the running
  // Conductor.
  keys({SDLK_DOWN, SDLK_DOWN, SDLK_RIGHT, SDLK_RIGHT, SDLK_LEFT});
  EXPECT_EQ(Conductor::songOffset, 1);
  EXPECT_EQ(Options::songOffset, 1);
  hold(SDLK_RIGHT);
  frames(60);
  release(SDLK_RIGHT);
  EXPECT_EQ(Options::songOffset, 2) << "a held key counts once";
  // The offset goes back to 1 before leaving. The framerate starts at 120 and moves in steps of
  // 10, and applies to drawing and updating alike.
  keys({SDLK_LEFT, SDLK_BACKSPACE, SDLK_DOWN, SDLK_RETURN, SDLK_RIGHT});  // Appearance, Framerate
  EXPECT_EQ(path(menu), "Options > Appearance > ");
  EXPECT_EQ(FlxG::drawFramerate, 130);
  EXPECT_EQ(FlxG::updateFramerate, 130);
  // Where a click lands depends on the camera, so the slide has to be over first.
  EXPECT_TRUE(until([] { return FlxG::camera->scroll->x == FlxG::width; }));
  click(100, 360);  // to the left of the number
  EXPECT_EQ(FlxG::drawFramerate, 120);
  click(1200, 360);
  EXPECT_EQ(Options::framerate, 130);
  keys({SDLK_DOWN, SDLK_RETURN});  // Antialiasing
  EXPECT_FALSE(FlxG::enableAntialiasing);
  // The first key leaves the page, the second the menu itself, and leaving is what writes the
  // settings.
  keys({SDLK_BACKSPACE, SDLK_BACKSPACE});
  Record settings = stored("options", "VantorEngine");
  EXPECT_TRUE(settings.get<bool>("downscroll"));
  EXPECT_FALSE(settings.get<bool>("antialiasing"));
  EXPECT_EQ(settings.get<int>("framerate"), 130);
}

TEST_F(OptionMenus, AKeyThatWasBoundLongAgoStillIs) {
  // The code of the character itself, as older saves hold it. It must still match, although the
  // key now reports itself as PLUS.
  const Array<int> saved{'+'};  // by the game or by a mod
  hold('+');
  frame();
  EXPECT_TRUE(FlxG::keys->anyPressed(saved));
  EXPECT_EQ(FlxG::keys->firstPressed(), FlxKey::PLUS) << "saved from now on";
  release('+');
  frame();
  EXPECT_FALSE(FlxG::keys->anyPressed(saved));
}

TEST_F(OptionMenus, AModAddsItsOwn) {
  const Mod mod;
  // Only complete entries become rows. Left out are a number without bounds and step, a checkbox
  // without id or without name, a choice with nothing to choose, and an unknown tag.
  mod.write("data/config/options.xml", R"(
    <checkbox name="Rain" desc="On the pier." id="rain"/>
    <menu name="Harbour">
      <number name="Fog" id="fog" min="0" max="0.3" change="0.1"/>
      <choice name="Boat" id="boat"><it value="small" name="Small"/><it value="tall" name="Tall"/><it name="?"/></choice>
      <number name="Speed" id="speed" min="0" change="50"/>
    </menu>
    <number name="No bounds" id="x"/> <checkbox name="No id"/> <checkbox id="nameless"/> <choice name="None" id="y"/>
    <unknown name="Later"/>)");
  Record values = FlxG::save->data;
  values.set("boat", "gone");  // a choice of an older version

  Ref<OptionsMenu> menu = open(make<OptionsMenu>());
  // Four rows of the game's own, then Rain and Harbour.
  EXPECT_EQ(menu->main->length, 6);
  // Up from the first row goes round to Harbour, the last, and once more to Rain.
  keys({SDLK_UP, SDLK_UP, SDLK_RETURN});
  EXPECT_EQ(values["rain"], Value(true));
  keys({SDLK_DOWN, SDLK_RETURN});
  EXPECT_EQ(path(menu), "Options > Harbour > ");
  // Neither the page nor its first row has a description in the file, so each shows the default
  // text.
  EXPECT_EQ(menu->pathDesc->text, "No Description\nNo Description");
  // Three steps of 0.1 reach the upper bound, and the fourth changes nothing. The text shows no
  // rounding remains.
  keys({SDLK_RIGHT, SDLK_RIGHT, SDLK_RIGHT, SDLK_RIGHT});
  EXPECT_EQ(chosen(menu).as<NumOption>()->__number->text, ": 0.3");
  press(SDLK_DOWN);
  // An unknown stored value is shown as the first choice but is not overwritten until the player
  // changes it.
  EXPECT_EQ(chosen(menu).as<ArrayOption>()->__selectiontext->text, ":   Small >");
  EXPECT_EQ(values["boat"], Value("gone"_s));
  keys({SDLK_RIGHT, SDLK_RIGHT});
  // The list does not go round: the second step stays on Tall. The entry without a value is no
  // choice, which the missing arrow on the right shows.
  EXPECT_EQ(chosen(menu).as<ArrayOption>()->__selectiontext->text, ": < Tall");
  // Up to 100, then down to 50, 0 and 0 again, as the lower bound holds, then up to 50.
  keys({SDLK_DOWN, SDLK_RIGHT, SDLK_RIGHT, SDLK_LEFT, SDLK_LEFT, SDLK_LEFT, SDLK_RIGHT});
  EXPECT_EQ(values["speed"], Value(50)) << "only the lower bound is given";
  keys({SDLK_BACKSPACE, SDLK_BACKSPACE});
  Record kept = stored(FlxG::save->name.str().c_str(), FlxG::save->path.str().c_str());
  EXPECT_EQ(Value(kept["rain"]).toString() + " " + Value(kept["fog"]).toString() + " " + Value(kept["boat"]).toString(),
            "true 0.3 tall");
}

// What a script hands over once is opened again and again, also when the player was elsewhere meanwhile.
TEST_F(OptionMenus, AModsOwnPagesOpenEachTime) {
  int chosen = 0;
  Ref<OptionsScreen> page = make<OptionsScreen>(
      "Page", "Mine.", Array<Ref<OptionType>>{make<TextOption>("Row", "", Function([&] { ++chosen; }))});
  const auto over = make<backend::scripting::ModSubState>("Nowhere");
  // Made later and not kept. Its name must not rub off on the one made before, which is checked by
  // scriptName further down.
  make<backend::scripting::ModSubState>("Elsewhere");
  // This is the menu's own list and not a copy, so pushing here adds rows to every menu opened
  // from now on.
  Array<Record> rows = OptionsMenu::mainOptions;
  rows.push(Record{{"name", "Page >"}, {"desc", ""}, {"state", page}});
  rows.push(Record{{"name", "Over"}, {"desc", ""}, {"substate", over}});
  for (int visit = 1; visit <= 2; ++visit) {
    Ref<OptionsMenu> menu = open(make<OptionsMenu>());
    // Up twice from the first of six rows: past Over to Page.
    keys({SDLK_UP, SDLK_UP});
    for (int time = 1; time <= 2; ++time) {
      press(SDLK_RETURN);
      EXPECT_EQ(path(menu), "Options > Page > ");
      // Each visit chooses the row three times, twice in the loop and once after it. In the second
      // visit the count is therefore 3 before the first choice and 4 after it.
      EXPECT_EQ(chosen, 3 * (visit - 1) + time - 1) << "the key that opened it";
      press(SDLK_RETURN);
      EXPECT_EQ(chosen, 3 * (visit - 1) + time);
      press(SDLK_BACKSPACE);
      EXPECT_EQ(path(menu), "Options > ");
      if (time == 1) frames(120);  // it has slid away; the second time it opens while it still does
    }
    press(SDLK_RETURN);
    press(SDLK_RETURN);
    EXPECT_EQ(chosen, 3 * visit);
    press(SDLK_BACKSPACE);
    press(SDLK_DOWN);
    for (int time = 1; time <= 2; ++time) {
      press(SDLK_RETURN);
      Ref<backend::scripting::ModSubState> open = menu->subState.as<backend::scripting::ModSubState>();
      // A substate that was destroyed when it closed would have no members left the second time.
      ASSERT_TRUE(open && open->members);
      EXPECT_EQ(open->scriptName, "Nowhere");
      press(SDLK_BACKSPACE);
      EXPECT_FALSE(menu->subState);
    }
    // The player leaves by another way, with the page open.
    keys({SDLK_UP, SDLK_RETURN});
    open(make<flixel::FlxState>());
  }
  // Passing through the main state restores the list, which is why it is fetched anew before
  // counting.
  open(make<backend::system::MainState>());
  rows = OptionsMenu::mainOptions;
  EXPECT_EQ(rows.length(), 4) << "another mod knows nothing of them";
}

// A page that a script's own menu made once, and that was destroyed when it was closed.
TEST_F(OptionMenus, NobodyIsCaughtInADeadPage) {
  Ref<TreeMenu> menu = open(make<TwoLevels>());
  Ref<OptionsScreen> page = make<OptionsScreen>("Page", "");
  page->destroy();
  // A destroyed page and a null one are both ignored by add and insert. Otherwise the tree would
  // have a screen on top that takes no keys, and the way back would be blocked.
  menu->optionsTree->add(page);
  menu->optionsTree->add(nullptr);
  menu->optionsTree->insert(0, page);
  EXPECT_EQ(path(menu), "Top > ");
  press(SDLK_BACKSPACE);
  EXPECT_TRUE(until([&] { return menu->destroyed; }));
}

TEST_F(OptionMenus, TheWayBackIsToWhoeverOpenedItLast) {
  TreeMenu::lastState = classOf<menus::MainMenuState>();
  open(make<TwoLevels>());
  // The first menu does not leave through its own way back, so what it remembered was not used up.
  // The second one has to remember anew instead of keeping the main menu.
  open(make<flixel::FlxState>());  // by another way than its own
  Ref<TreeMenu> menu = open(make<TwoLevels>());
  press(SDLK_BACKSPACE);
  EXPECT_TRUE(until([&] { return menu->destroyed; }));
  EXPECT_EQ(FlxG::state->getClass(), classOf<flixel::FlxState>());
}

TEST_F(OptionMenus, ANumberTakesItsLastStepWhole) {
  const Record values{{"size", 0.6}};
  class Numbers : public TreeMenu {
   public:
    Record values;
    void create() override {
      TreeMenu::create();
      // Bounds 0 to 1 in steps of 0.3, stored as "size" in the record given here rather than in
      // the game's own options.
      main = make<OptionsScreen>(
          "Numbers", "", Array<Ref<OptionType>>{make<NumOption>("Size", "", 0, 1, 0.3, "size", Function(), values)});
    }
  };
  auto menu = make<Numbers>();
  menu->values = values;
  open(menu);
  // From 0.6 to 0.9, then a whole step to 1.2 although the bound is 1, since 0.9 was still below
  // it. Beyond the bound nothing more happens. The comparison is exact, while plain addition of
  // 0.6 and 0.3 falls just short of 0.9, so the option has to round.
  for (double expected : {0.9, 1.2, 1.2}) {
    press(SDLK_RIGHT);
    EXPECT_EQ(values.get<double>("size"), expected);
  }
  // Called directly, two steps of 0.3 are added without looking at the bound.
  chosen(menu)->onChangeSelection(2);
  EXPECT_EQ(values.get<double>("size"), 1.8) << "a script may go on";
}

TEST_F(OptionMenus, ScoresGoOnlyWhenThePlayerSaysSo) {
  using savedata::JivoSave;
  JivoSave::setSongHighscore("song", "hard", {{"score", 5}, {"date", "today"}});
  Ref<OptionsMenu> menu = open(make<OptionsMenu>());
  keys({SDLK_UP, SDLK_RETURN, SDLK_RETURN});  // Miscellaneous, Reset Save Data
  EXPECT_EQ(path(menu), "Options > Miscellaneous > Reset Save Data > ");
  EXPECT_EQ(menu->pathDesc->text, "This will remove all of your highscores.");
  // The cursor starts on the answer that keeps the scores, so pressing the same key once too often
  // loses nothing.
  press(SDLK_RETURN);
  EXPECT_EQ(path(menu), "Options > Miscellaneous > ");
  EXPECT_EQ(JivoSave::highscores.length(), 1);
  // Opens the question again and takes the second answer, which also returns to the page before.
  keys({SDLK_RETURN, SDLK_DOWN, SDLK_RETURN});
  EXPECT_EQ(path(menu), "Options > Miscellaneous > ");
  EXPECT_EQ(JivoSave::highscores.length(), 0);
  // The empty list is written at once, without leaving the menu.
  EXPECT_TRUE(stored("save-default", "VantorEngine/savedata").fields().isEmpty());
}

// The rows of the keys, over the options.
class KeyMenu : public OptionMenus {
 protected:
  void SetUp() override {
    OptionMenus::SetUp();
    menu = open(make<OptionsMenu>());
    // The key bindings are the first row of the options and open as a substate over them.
    keys({SDLK_RETURN});
    screen = menu->subState.as<KeybindsOptions>();
    ASSERT_TRUE(screen);
    frames(2);
  }
  Ref<KeybindSetting> row(int index) { return screen->alphabets->members[index].as<KeybindSetting>(); }
  // Where the mouse finds a key of a row.
  void clickKey(int index, bool p2) {
    Ref<flixel::FlxSprite> key = p2 ? row(index)->bind2 : row(index)->bind1;
    // Rows lie in a scrolled camera, so its scroll is taken off to get the place on the screen.
    // The offsets of 10 and 40 aim inside the key's text.
    click(key->x + 10, row(index)->y + 40 - screen->settingCam->scroll->y);
  }
  Ref<OptionsMenu> menu;
  Ref<KeybindsOptions> screen;
};

TEST_F(KeyMenu, BothPlayersBindKeysThatCountWhenOneLeaves) {
  EXPECT_TRUE(screen->canSelect);  // the key that opened it asks for nothing
  EXPECT_EQ(row(0)->bind1->text + row(0)->bind2->text, "A←");
  // The first press starts waiting for a key and the second is the answer, so even the accept key
  // can be bound.
  keys({SDLK_RETURN, SDLK_RETURN});  // Enter itself
  EXPECT_EQ(row(0)->bind1->text, "ENTER");
  keys({SDLK_RIGHT, SDLK_RETURN, SDLK_KP_5});
  EXPECT_EQ(row(0)->bind2->text, "#5");
  // So far only the rows have changed; the controls take the new keys when the screen closes.
  EXPECT_FALSE(PlayerSettings::player1->controls->getKeyName(backend::system::Control::NOTE_LEFT) == "ENTER");
  // The cursor stays in the second column on its way down. Escape as an answer clears the key, and
  // with Shift held it is bound itself.
  keys({SDLK_DOWN, SDLK_RETURN, SDLK_ESCAPE});  // none
  EXPECT_EQ(row(1)->bind2->text, "---");
  hold(SDLK_LSHIFT);
  keys({SDLK_RETURN, SDLK_ESCAPE});
  release(SDLK_LSHIFT);
  EXPECT_EQ(row(1)->bind2->text, "ESC");
  // Gives the key its arrow back before leaving, so that only the first row is really changed.
  keys({SDLK_RETURN, SDLK_DOWN});
  EXPECT_EQ(row(1)->bind2->text, "↓");
  press(SDLK_BACKSPACE);
  EXPECT_FALSE(menu->subState);
  EXPECT_EQ(PlayerSettings::player1->controls->getKeyName(backend::system::Control::NOTE_LEFT), "ENTER");
  EXPECT_EQ(stored("options", "VantorEngine").get<Array<int>>("P2_NOTE_LEFT")[0], FlxKey::NUMPADFIVE);
}

TEST_F(KeyMenu, AModAddsItsOwnKeys) {
  // Set while the key screen covers the menu. Closing it brings the label back but must not undo
  // what a script has hidden.
  menu->pathBG->visible = false;
  press(SDLK_BACKSPACE);
  EXPECT_FALSE(menu->pathBG->visible) << "as a script wants it";
  EXPECT_TRUE(menu->pathLabel->visible);
  EXPECT_FALSE(backend::MusicBeatState::skipTransIn) << "no other screen came that could take it";
  // The first visit finds no key and binds one; the second must find it again in a screen made
  // from scratch.
  for (const char* shown : {"---", "Q"}) {
    screen = make<KeybindsOptions>();
    // Added before the screen opens, as the rows are made from the categories at that moment.
    screen->categories.push({{"name", "Mod"}, {"settings", Array<Record>{{{"name", "Dodge"}, {"control", "DODGE"}}}}});
    menu->openSubState(screen);
    frames(2);
    // Up from the first row goes round to the last, the one that was just added.
    press(SDLK_UP);
    EXPECT_EQ(row(13)->bind1->text, shown);
    keys({SDLK_RETURN, SDLK_q});
    EXPECT_EQ(row(13)->bind1->text, "Q");
    EXPECT_TRUE(screen->canSelect);
    press(SDLK_BACKSPACE);
    EXPECT_FALSE(menu->subState);
  }
  // Keys of a mod go to the mod's own save, under the player's prefix and the name of the control.
  EXPECT_EQ(FlxG::save->data.get<Array<int>>("P1_DODGE")[0], FlxKey::Q);
}

TEST_F(KeyMenu, AKeyThatIsBoundDoesNothingElse) {
  keys({SDLK_RETURN});
  // Zero is also the key that mutes the sound. It is held for several frames and then released,
  // and neither may reach the volume keys while it is being bound.
  hold('0');
  frames(3);
  release('0');
  frames(2);
  EXPECT_EQ(row(0)->bind1->text, "0");
  EXPECT_FALSE(FlxG::sound->muted);
  // With no binding going on, the key mutes again.
  press('0');
  EXPECT_TRUE(FlxG::sound->muted);
  FlxG::sound->muted = false;
}

TEST_F(KeyMenu, TheMouseFindsAKeyAndMayChangeItsMind) {
  // Leaves a gap among the rows, which the search under the mouse has to step over.
  screen->alphabets->remove(row(3));  // as a script may do
  clickKey(2, true);
  EXPECT_FALSE(screen->canSelect);
  EXPECT_EQ(row(2)->bind2->alpha, 1);
  // While a key is waited for, a right click only calls that off and the old key stays. Once
  // nothing is waited for, the same click closes the screen, as at the end of this test.
  rightClick();
  frame();
  EXPECT_TRUE(screen->canSelect);
  EXPECT_EQ(row(2)->bind2->text, "↑");
  EXPECT_TRUE(row(2)->visible);
  clickKey(0, false);
  press(SDLK_q);
  EXPECT_EQ(row(0)->bind1->text, "Q");
  rightClick();
  frame();
  EXPECT_FALSE(menu->subState);
}

TEST_F(OptionMenus, NobodyIsLockedOut) {
  const struct {
    const char* what;
    // A key code of 0 and an empty list both mean no key. In the last two cases the only key that
    // leads back is also one that accepts.
    Array<int> accept1, accept2, back1, back2;
  } cases[] = {{"no key", {0}, {0}, {0}, Array<int>::make()},
               {"the same key for both", {65}, {65}, {65}, {65}},
               {"the other one's keys", {13}, {32}, {13}, {32}},
               {"one of the other's keys", {13}, {32}, {13}, {0}}};
  // A key that has nothing to do with accepting or going back. It must survive every repair, which
  // the last check in the loop looks at.
  Options::P1_UP = {FlxKey::I};
  for (const auto& one : cases) {
    Options::P1_ACCEPT = one.accept1;
    Options::P2_ACCEPT = one.accept2;
    Options::P1_BACK = one.back1;
    Options::P2_BACK = one.back2;
    Options::applyKeybinds();
    Ref<TreeMenu> menu = open(make<TwoLevels>());
    // Whatever was bound before, Enter has to go on and Escape has to go back once the bindings
    // are applied.
    press(SDLK_RETURN);
    EXPECT_EQ(path(menu), "Top > Deeper > ") << one.what;
    press(SDLK_ESCAPE);
    EXPECT_EQ(path(menu), "Top > ") << one.what;
    EXPECT_EQ(Options::P1_UP[0], FlxKey::I) << one.what;
  }
  // What still works stays as the player wants it.
  Options::P1_ACCEPT = Options::P2_BACK = {FlxKey::X};
  // X now accepts for one player and goes back for the other, but Y still leads back by itself. So
  // nobody is stuck, and nothing may be replaced.
  Options::P1_BACK = {FlxKey::Y};
  Options::applyKeybinds();
  EXPECT_EQ(Options::P2_BACK[0], FlxKey::X);
}

}  // namespace
}  // namespace jivo
