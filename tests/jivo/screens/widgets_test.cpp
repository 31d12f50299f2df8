/*
 * Drives the editor widgets, menus, dialogs and the save question with simulated mouse, keyboard
 * and window events, then checks what the screen and the callbacks ended up with. The base fixture
 * opens a bare UIState; one derived fixture puts a filled button list on it, another arms the save
 * question with a save function whose first call is refused. Tests run frames after moving or
 * pressing the mouse, because widgets act on it in their updates, whereas typed text goes straight
 * to the window's signals. The screen, the list and the logs are static, so every setup has to
 * fill them again.
 */
#include "flixel/group/FlxTypedGroup.h"
#include "flixel/input/keyboard/FlxKey.h"
#include "jivo/Screen.h"
#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/backend/scripting/DummyScript.h"
#include "jivo/backend/scripting/Script.h"
#include "jivo/backend/scripting/ScriptPack.h"
#include "jivo/backend/scripting/events/CancellableEvent.h"
#include "jivo/backend/system/framerate/Framerate.h"
#include "jivo/backend/utils/WindowUtils.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/extra/PropertyButton.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/editors/ui/UIButton.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/editors/ui/UICheckbox.h"
#include "jivo/editors/ui/UIContextMenu.h"
#include "jivo/editors/ui/UIContextMenuOptionSpr.h"
#include "jivo/editors/ui/UIDropDown.h"
#include "jivo/editors/ui/UIScrollBar.h"
#include "jivo/editors/ui/UISlider.h"
#include "jivo/editors/ui/UIState.h"
#include "jivo/editors/ui/UISubstateWindow.h"
#include "jivo/editors/ui/UITextBox.h"
#include "jivo/editors/ui/UITopMenu.h"
#include "jivo/editors/ui/UITopMenuButton.h"
#include "jivo/editors/ui/UIUtil.h"
#include "jivo/editors/ui/UIWarningSubstate.h"
#include "lime/ui/KeyCode.h"
#include "openfl/desktop/Clipboard.h"
#include "openfl/ui/Mouse.h"
#include "runtime/Reflect.h"

namespace jivo {
namespace {

using backend::utils::WindowUtils;
using editors::SaveWarning;
using editors::ui::SliderSegment;
using editors::ui::UIButton;
using editors::ui::UIButtonList;
using editors::ui::UICheckbox;
using editors::ui::UIContextMenu;
using editors::ui::UIContextMenuOption;
using editors::ui::UIDropDown;
using editors::ui::UIScrollBar;
using editors::ui::UISliceSprite;
using editors::ui::UISlider;
using editors::ui::UISprite;
using editors::ui::UIState;
using editors::ui::UISubstateWindow;
using editors::ui::UITextBox;
using editors::ui::UITopMenu;
using editors::ui::UITopMenuButton;
using editors::ui::UIUtil;
using editors::ui::UIWarningSubstate;
using flixel::FlxCamera;
using flixel::input::keyboard::FlxKey;
using lime::ui::KeyCode;
using lime::ui::KeyModifier;
using openfl::ui::Mouse;

// Each panel covers 100 by 100 pixels, so a test can work out from x and y alone which of them
// overlap. Giving them different cursors lets a test tell from the cursor which one won.
Ref<UISliceSprite> panel(double x, double y, const String& cursor) {
  auto made = make<UISliceSprite>(x, y, 100, 100, "editors/ui/button");
  made->cursor = cursor;
  return made;
}

// The screen is static so that lambdas without captures and the derived fixtures' static helpers
// can use it.
class WidgetsTest : public ScreenTest {
 protected:
  void SetUp() override {
    screen = open(make<UIState>(false));
    // Something may still lie over a freshly opened screen. Tests that look at screen->subState or
    // click on widgets need it gone first.
    until([] { return !screen->subState; });
  }
  void TearDown() override {
    // A static reference outlives the test, so it is dropped before the base class tears the game
    // down.
    screen = nullptr;
    ScreenTest::TearDown();
  }
  // Goes in as text, not as key presses, and needs no frame to take effect.
  static void type(const String& text) { program->window->onTextInput->dispatch(text); }
  static inline Ref<UIState> screen;
};

// At y 150 the mouse crosses below (100 to 200), its child (120 to 220) and above (150 to 250),
// which was added last and so lies on top.
TEST_F(WidgetsTest, TheTopmostWidgetGetsTheMouse) {
  auto below = panel(100, 100, "hand"), above = panel(150, 100, "button"), child = panel(120, 120, "ibeam");
  below->members.push(child);
  screen->add(below);
  screen->add(above);
  auto scrolled = panel(500, 100, "hand"), deaf = panel(700, 100, "hand");
  auto camera = make<FlxCamera>();
  // Scrolling by 100 shows the panel from 500 at 400 to 500 on the screen. Hence 450 hits it and
  // 550 doesn't, though 550 lies within its own coordinates.
  camera->scroll->set(100, 0);
  FlxG::cameras->add(camera, false);
  scrolled->camera = camera;
  // The mouse at 750 is well inside this one, but what isn't selectable must take neither the
  // hover nor the cursor.
  deaf->selectable = false;
  screen->add(scrolled);
  screen->add(deaf);
  frames(2);

  struct Case {
    double x;
    const UISprite* hovered;
    const char* cursor;
  };
  // At 160 three panels overlap and the top one wins. 250 is exactly where above ends, so the
  // right edge no longer belongs to it.
  for (const Case& at : {Case{110, below, "hand"},
                         {130, child, "ibeam"},
                         {160, above, "button"},
                         {250, nullptr, "arrow"},
                         {450, scrolled, "hand"},
                         {550, nullptr, "arrow"},
                         {750, nullptr, "arrow"}}) {
    stage->mouseMove(at.x, 150);
    frame();
    // All panels are checked at each position, so a second one that is hovered at the same time
    // fails too.
    for (const Ref<UISliceSprite>& one : {below, above, child, scrolled, deaf})
      EXPECT_EQ(one->hovered, one.get() == at.hovered) << at.x;
    EXPECT_EQ(Mouse::cursor.get(), at.cursor) << at.x;
  }
  // The child is under the mouse here as well, though above gets the hover. Its parent is told so
  // all the same; the last case left the mouse at 750, so the flag has to be set afresh.
  stage->mouseMove(160, 150);
  frame();
  EXPECT_TRUE(below->hoveredByChild);
}

TEST_F(WidgetsTest, WhatIsTypedGoesWhereOneClickedLast) {
  auto first = make<UITextBox>(100, 100, "", 100), second = make<UITextBox>(300, 100, "", 100);
  screen->add(first);
  screen->add(second);
  frames(2);
  // Nothing has the focus yet, so this text must not turn up in either box, nor be kept for the
  // first one that is clicked.
  type("lost");
  click(120, 110);
  type("a");
  EXPECT_FALSE(FlxG::sound->keysAllowed);  // or "0" would mute the game
  click(320, 110);
  type("b");
  // A click on empty ground takes the focus away, which also gives the sound keys back.
  click(600, 500);
  type("lost");
  EXPECT_TRUE(FlxG::sound->keysAllowed);
  EXPECT_EQ(first->label->text, "a");
  EXPECT_EQ(second->label->text, "b");

  click(120, 110);
  // The screen must not keep pointing at a focused box that is removed and destroyed.
  screen->remove(first);
  first->destroy();
  EXPECT_FALSE(screen->currentFocus);
  // The block on the sound keys is global. If leaving the screen with a focused box didn't lift
  // it, the next state would have no volume keys.
  click(320, 110);
  open(make<flixel::FlxState>());
  EXPECT_TRUE(FlxG::sound->keysAllowed);
}

TEST_F(WidgetsTest, TextIsEditedAtTheCaret) {
  auto dialog = make<UISubstateWindow>(false);  // which is centred by scrolling
  screen->openSubState(dialog);
  // The click positions below are computed from the dialog's scroll, so its camera has to be at
  // rest first.
  frames(60);
  std::string changes;
  auto box = make<UITextBox>(20, 50, "abc");
  // Logs each report with a space behind it, so that the number of calls shows as well as the
  // text.
  box->onChange = Function([&](const String& text) { changes += text.str() + " "; });
  dialog->add(box);
  frames(2);
  // The box stands at 20, 50 in the dialog's own coordinates; taking the scroll away gives its
  // place in the window. The 16 pixels more lead from its upper edge into the box.
  const double left = 20 - dialog->subCam->scroll->x, top = 50 - dialog->subCam->scroll->y + 16;
  auto key = [](int code, int modifier = 0) { program->window->onKeyDown->dispatch(code, modifier); };

  click(left + 17, top);  // in the second letter
  EXPECT_EQ(box->position, 1);
  click(left + 22, top);
  EXPECT_EQ(box->position, 2) << "the nearest gap";
  // With the caret back at 1, the x goes between a and b.
  click(left + 17, top);
  type("x");
  EXPECT_EQ(box->label->text, "axbc");
  // Far behind the text the caret stops at its length, here 4 for "axbc".
  click(left + 200, top);
  EXPECT_EQ(box->position, 4);
  // Backspace takes the c and leaves the caret at 3, the end of "axb". Right then wraps to 0,
  // where the second Backspace has nothing in front of it to delete.
  key(KeyCode::BACKSPACE);
  key(KeyCode::RIGHT);  // round to the beginning
  key(KeyCode::BACKSPACE);
  EXPECT_EQ(box->label->text, "axb");
  EXPECT_EQ(box->position, 0);

  using openfl::desktop::Clipboard, openfl::desktop::ClipboardFormats;
  Clipboard::generalClipboard->setData(ClipboardFormats::TEXT_FORMAT, "12");
  // Num Lock is reported as a modifier too and must not spoil the shortcut, whereas Shift makes it
  // another one. So "12" is pasted once, not twice.
  key(KeyCode::V, KeyModifier::LEFT_CTRL | KeyModifier::NUM_LOCK);
  key(KeyCode::V, KeyModifier::LEFT_CTRL | KeyModifier::LEFT_SHIFT);
  EXPECT_EQ(box->label->text, "12axb");

  // An input method shows what it will make of the keys, then hands it over.
  for (const char* shown : {"n", "ni", "\u4f60"}) program->window->onTextEdit->dispatch(shown, 0, 1);
  // The text shown while composing must not enter the label; only this final character does, at
  // the caret behind "12".
  type("\u4f60");
  EXPECT_EQ(box->label->text, "12\u4f60axb");
  // This character needs two units in UTF-16 and four bytes in UTF-8. One Backspace has to remove
  // it whole, or half a character would stay behind.
  type("\U0001f56f");
  key(KeyCode::BACKSPACE);
  EXPECT_EQ(box->label->text, "12\u4f60axb");

  // Setting the label from outside leaves the caret behind a text that is now empty. Backspace and
  // typing must both cope with that.
  box->label->text = "";
  frames(2);
  key(KeyCode::BACKSPACE);
  type("end");
  // Editing alone reports nothing, neither typing nor pasting nor deleting.
  EXPECT_EQ(changes, "");
  // One Return leads to two reports of the same text, so a handler has to bear being called again.
  key(KeyCode::RETURN);
  frames(2);
  EXPECT_EQ(changes, "end end ");
}

TEST_F(WidgetsTest, AWidgetMayDeleteItselfWhenItIsHovered) {
  int calls = 0;
  auto widget = panel(100, 100, "button");
  // The callback runs while the screen is still busy with the widget, and does the worst it can:
  // it removes it, destroys it and throws.
  widget->hoverCallback = Function([&] {
    ++calls;
    screen->remove(screen->hoveredSprite);
    screen->hoveredSprite->destroy();
    throwError("and fail");
  });
  screen->add(widget);
  // With the test's own reference gone, only the engine's references can keep the widget alive
  // during its callback.
  widget = nullptr;
  frames(2);
  click(150, 150);
  frames(3);
  // The click and the frames after the exception must find no widget left to call.
  EXPECT_EQ(calls, 1);
}

// Its turn would never end; and those behind it get theirs.
TEST_F(WidgetsTest, AWidgetThatIsPartOfItselfHarmsNobody) {
  // Updates and draws go into one count, so a single normal frame adds two.
  struct Counter final : flixel::FlxBasic {
    void update(double) override { ++turns; }
    void draw() override { ++turns; }
    int turns = 0;
  };
  const Ref<UISliceSprite> outer = panel(0, 0, "arrow"), inner = panel(0, 0, "arrow");
  const Ref<Counter> last = make<Counter>();
  // Each panel holds the other three times. A walk that is merely limited in depth would still
  // grow threefold per level, to 3^7 = 2187 visits at the seventh.
  for (int i = 0; i < 3; ++i) {
    outer->members.push(inner);
    inner->members.push(outer);
  }
  // It comes after the loop in the list, so it only gets turns if the walk gets past the loop.
  outer->members.push(last);
  screen->add(outer);
  frames(3);
  // Three frames with an update and a draw each make 6 at least. The upper bound catches a walk
  // that ends, but only after going round very often.
  EXPECT_GE(last->turns, 6);
  EXPECT_LT(last->turns, 1000);
  // Unties the loop before the fixture tears the screen down.
  outer->members.clear();
}

// Covers which row is chosen, where a menu goes when there is little room, how a long one scrolls,
// and how a menu is dismissed.
TEST_F(WidgetsTest, MenusSelectWhereTheButtonIsLetGo) {
  String selected = "";
  int index = -1;
  Function note([&](const Record& option) { selected = option.get<String>("label"); });
  UIContextMenuOption stays{{"label", "Stay"}, {"onSelect", note}, {"closeOnSelect", false}};
  // The null entry is a separator. It makes no row, but it counts in the index that the callback
  // gets: "Stay" is the second row and yet option 2.
  Array<UIContextMenuOption> options{
      {{"label", "Open"}, {"onSelect", note}, {"keybind", Array<int>{FlxKey::CONTROL, FlxKey::O}}}, nullptr, stays};
  auto menu = screen->openContextMenu(
      options, Function([&](const Ref<UIContextMenu>&, int which, const Record&) { index = which; }), 200, 690);
  frames(3);
  ASSERT_EQ(menu->contextMenuOptions.length(), 2);
  EXPECT_EQ(menu->bg->y + menu->bg->bHeight, 690);  // upwards: there is no room below
  // Looks the row up in whatever menu is open at the time.
  auto row = [&](int number) { return Ref<UISliceSprite>(menu->contextMenuOptions[number]); };

  click(row(1)->x + 10, row(1)->y + 5);
  EXPECT_EQ(selected, "Stay");
  EXPECT_EQ(index, 2);
  EXPECT_TRUE(UIUtil::contextMenuOpened(menu));
  // A menu goes by where the button comes up, unlike UIButton, which wants the press as well. So a
  // press on "Stay" that is let go on "Open" selects "Open".
  stage->mouseMove(row(1)->x + 10, row(1)->y + 5);
  stage->mouseButton(0, true);
  frames(2);
  stage->mouseMove(row(0)->x + 10, row(0)->y + 5);
  frame();
  stage->mouseButton(0, false);
  frame();
  EXPECT_EQ(selected, "Open") << "pressed on another row";
  frame();
  EXPECT_FALSE(screen->subState);
  EXPECT_FALSE(screen->curContextMenu);

  while (options.length() < 22) options.push(stays);
  // With 22 entries the menu fits neither into the 320 pixels below 400 nor into the 400 above, so
  // it starts at the upper edge of the window.
  menu = screen->openContextMenu(options, nullptr, 200, 400);
  frames(2);
  EXPECT_GT(menu->bg->bHeight, 400);
  EXPECT_EQ(menu->bg->y, 0);  // nor is there room above: all rows can be reached
  menu->close();
  frame();

  while (options.length() < 50) options.push(stays);
  // Fifty entries are taller than the whole window of 720 pixels, so the end can only be reached
  // with the wheel.
  menu = screen->openContextMenu(options, nullptr, 200, 23);
  frames(2);
  // More turns than needed, to show that scrolling stops at the last row instead of running into
  // the void.
  for (int i = 0; i < 40; ++i) turnWheel(-1);
  // Scrolling glides, so the camera needs some frames to arrive. That is also why its position is
  // compared with a tolerance.
  frames(30);
  selected = "";
  click(220, 700);
  EXPECT_EQ(selected, "Stay");
  EXPECT_NEAR(menu->bg->y + menu->bg->bHeight - menu->contextCam->scroll->y, 720, 1) << "the last row is there";
  for (int i = 0; i < 40; ++i) turnWheel(1);
  frames(30);
  EXPECT_NEAR(menu->contextCam->scroll->y, 0, 1);
  menu->close();
  frame();

  // Two ways to dismiss a menu without choosing: a click beside it, and Escape.
  menu = screen->openContextMenu(options);
  frames(2);
  click(900, 300);
  EXPECT_FALSE(screen->subState);
  menu = screen->openContextMenu(options);
  frame();
  press(SDLK_ESCAPE);
  EXPECT_FALSE(UIUtil::contextMenuOpened(menu.get()));
}

TEST_F(WidgetsTest, MenusStayInTheWindowAndClearOfTheCounters) {
  using backend::system::framerate::Framerate;
  const Array<UIContextMenuOption> options{{{"label", "A rather long line to read"}}, {{"label", "Another"}}};
  // The menu only marks the counters as covered. If it switched their visibility instead, closing
  // it would bring back what was hidden on purpose.
  Framerate::instance->visible = false;  // by a script
  // The first place is 10 pixels from the lower right corner, so the menu has to be pushed back
  // inside. The second covers the counters, and the third begins to the right of them.
  for (auto [x, y, clear] : {std::tuple(1270, 710, true), std::tuple(8, 30, false), std::tuple(250, 30, true)}) {
    auto menu = screen->openContextMenu(options, {}, x, y);
    frames(2);
    EXPECT_LE(menu->bg->x + menu->bg->bWidth, 1280);
    EXPECT_LE(menu->bg->y + menu->bg->bHeight, 720);
    // The rows must move along when the background is pushed; they keep 4 pixels of distance from
    // its edge.
    EXPECT_EQ(menu->contextMenuOptions[0]->x, menu->bg->x + 4);
    EXPECT_EQ(Framerate::isOverMenu, !clear) << x;
    screen->closeCurrentContextMenu();
    frames(2);
    EXPECT_FALSE(Framerate::isOverMenu);
  }
  EXPECT_FALSE(Framerate::instance->visible);
  Framerate::instance->visible = true;

  // Here the menu doesn't just close: the dialog takes its place as the substate while the option
  // is being handled. The mark on the counters has to go in that case too.
  const Function dialog([&] { screen->openSubState(make<UISubstateWindow>(false)); });
  screen->openContextMenu({{{"label", "Edit"}, {"onSelect", dialog}}}, {}, 8, 30);
  frames(2);
  click(30, 45);
  frames(2);
  EXPECT_TRUE(screen->subState.as<UISubstateWindow>());
  EXPECT_FALSE(Framerate::isOverMenu);
}

TEST_F(WidgetsTest, TheMenuBarOpensAndClosesMenusWithOneClickEach) {
  Array<UIContextMenuOption> childs{{{"label", "Child"}}};
  auto bar = make<UITopMenu>(
      Array<UIContextMenuOption>{{{"label", "File"}, {"childs", childs}}, {{"label", "Edit"}, {"childs", childs}}});
  screen->add(bar);
  frames(2);
  // Waits before it looks, because a menu opens and closes over the frames after the click.
  auto isOpen = [&](int number) {
    frames(3);
    return UIUtil::contextMenuOpened(bar->members[number].as<UITopMenuButton>()->curMenu);
  };
  // Ten pixels into the second button, which begins where the first one ends.
  const double second = bar->members[0].as<UITopMenuButton>()->bWidth + 10;
  click(10, 10);
  EXPECT_TRUE(isOpen(0));
  EXPECT_TRUE(bar->anyMenuOpened);
  // The menu hangs at y 23, below the bar, so the buttons stay free to be clicked while it is
  // open.
  EXPECT_EQ(screen->curContextMenu->y, 23);
  // The same click is outside the menu and on its button. It must close the menu and not open it
  // again at once.
  click(10, 10);
  EXPECT_FALSE(isOpen(0));
  click(10, 10);
  // One click on the neighbour both closes the open menu and opens the other.
  click(second, 10);
  EXPECT_FALSE(isOpen(0));
  EXPECT_TRUE(isOpen(1));
  click(600, 400);
  EXPECT_FALSE(isOpen(1));
}

TEST_F(WidgetsTest, ACheckboxIsTickedByItsLabelToo) {
  std::string told;
  auto box = make<UICheckbox>(100, 100, "Label");
  box->onChecked = Function([&](bool checked) { told += checked ? "on " : "off "; });
  screen->add(box);
  frames(2);
  // The first click hits the box itself and the second its label. The third is beyond the text and
  // must change nothing.
  click(110, 110);
  click(150, 110);
  click(300, 110);
  EXPECT_EQ(told, "on off ");
}

// All three shortcuts contain S, so a match has to look at the modifiers that are held besides the
// keys that are named.
TEST_F(WidgetsTest, ShortcutsFireOnceAndTellShiftApart) {
  String fired = "";
  Function note([&](const Record& option) { fired += option.get<String>("label"); });
  auto option = [&](const char* label, const Array<int>& keys) {
    return UIContextMenuOption{{"label", label}, {"keybind", keys}, {"onSelect", note}};
  };
  Array<UIContextMenuOption> menu{
      {{"label", "File"},
       {"childs", Array<UIContextMenuOption>{option("s", {FlxKey::CONTROL, FlxKey::S}), nullptr,
                                             option("S", {FlxKey::CONTROL, FlxKey::SHIFT, FlxKey::S})}}},
      option("x", {FlxKey::S})};
  auto step = [&] {
    frame();
    UIUtil::processShortcuts(menu);
  };
  // The second step sees the key still held. A shortcut that fired for as long as its keys are
  // down would give "ss" here.
  auto down = [&](int key) { hold(key), step(), step(); };
  auto up = [&](int key) { release(key), step(); };
  down(SDLK_LCTRL);
  down(SDLK_s);
  EXPECT_EQ(fired, "s");
  up(SDLK_s);
  down(SDLK_LSHIFT);
  down(SDLK_s);
  EXPECT_EQ(fired, "sS");
  // Only with every modifier released does S alone fire. It would have shown up as an x earlier if
  // Ctrl+S had counted as S.
  for (int key : {SDLK_s, SDLK_LSHIFT, SDLK_LCTRL}) up(key);
  down(SDLK_s);
  EXPECT_EQ(fired, "sSx");
  up(SDLK_s);
}

TEST_F(WidgetsTest, KeysOfShortcutsDontMuteTheGame) {
  // Handles its shortcuts after the base update in every frame, as a real editor does.
  struct Editor : UIState {
    void update(double elapsed) override {
      UIState::update(elapsed);
      UIUtil::processShortcuts({{{"label", "Zero"}, {"keybind", Array<int>{'0'}}}});
    }
  };
  open(make<Editor>());
  // 0 is Flixel's own key for muting, so the shortcut has to keep it from the sound system.
  press('0');
  EXPECT_FALSE(FlxG::sound->muted);
  frame();
  // The sound keys are only held back for the shortcut's key and must be free again afterwards.
  press('9');  // no shortcut here
  EXPECT_TRUE(FlxG::sound->keysAllowed);
}

TEST_F(WidgetsTest, AClickBeginsAndEndsOnTheButton) {
  int clicks = 0;
  auto button = make<UIButton>(100, 100, "Go", Function([&] { ++clicks; }));
  screen->add(button);
  frames(2);
  // Gives the clicks since the last call and resets the count, so each expectation below stands
  // for itself.
  auto move = [&](double from, double to) {
    stage->mouseMove(from, 110);
    frame();
    stage->mouseButton(0, true);
    frames(2);
    stage->mouseMove(to, 110);
    frames(2);
    stage->mouseButton(0, false);
    frames(2);
    return std::exchange(clicks, 0);
  };
  // Moving about within the button is still a click; leaving it before the release, or arriving
  // with the button already down, is none.
  EXPECT_EQ(move(110, 150), 1);
  EXPECT_EQ(move(110, 500), 0);
  EXPECT_EQ(move(500, 110), 0);
  // The first click only closes the menu and must not reach the button under the mouse. The next
  // one does.
  screen->openContextMenu({{{"label", "A menu"}}}, {}, 600, 300);
  frames(3);
  EXPECT_EQ(move(110, 150), 0) << "that closed the menu";
  EXPECT_EQ(move(110, 150), 1);
  // A button that can't be selected ignores the click and is dimmed to show it.
  button->selectable = false;
  EXPECT_EQ(move(110, 150), 0);
  EXPECT_EQ(button->field->alpha, 0.4);
}

// What is dragged across a screen passes others, and is let go on some.
TEST_F(WidgetsTest, AGestureBelongsToWhereItBegan) {
  std::string told;
  const auto tell = [&](const char* who) { return Function([&told, who] { told += who; }); };
  auto bar = make<UIScrollBar>(100, 100, 1000, 0, 100, 20, 400.0);
  bar->onChange = tell("scrolled ");
  auto slider = make<UISlider>(300, 100, 160, 1, Array<SliderSegment>{{{"start", 0}, {"end", 1}, {"size", 1}}}, false);
  slider->onChange = tell("slid ");
  auto box = make<UICheckbox>(600, 100, "Tick");
  box->onChecked = tell("ticked ");
  auto word = make<editors::ui::UITopButton>(700, 100, "Word");
  word->onClick = tell("clicked ");
  auto choice = make<UIDropDown>(800, 100, 200, 32, Array<String>{"One", "Two"});
  auto text = make<UITextBox>(1050, 100, "text", 100);
  const std::initializer_list<Ref<UISprite>> all{bar, slider, box, word, choice, text};
  for (const Ref<UISprite>& one : all) screen->add(one);
  frames(2);
  const auto drag = [](double fromX, double fromY, double toX, double toY) {
    stage->mouseMove(fromX, fromY);
    frames(2);
    stage->mouseButton(0, true);
    frames(2);
    stage->mouseMove(toX, toY);
    frames(3);
    stage->mouseButton(0, false);
    frames(3);
  };
  // Each x lies on one of the widgets, in the order of the list above. The drag starts on empty
  // ground, so none may react to the release.
  for (const double x : {110, 340, 610, 710, 820, 1060}) {
    drag(500, 400, x, 106);
    EXPECT_EQ(told, "") << x;
    // A substate would be the opened list of the drop-down, and a focus would come from the text
    // box.
    EXPECT_FALSE(screen->subState) << x;
    EXPECT_FALSE(screen->currentFocus) << x;
  }
  // Now the press is on the widget itself. How often it reports during a drag isn't fixed, so only
  // the occurrence is checked.
  drag(110, 200, 110, 300);
  EXPECT_NE(told.find("scrolled"), std::string::npos);
  told = "";
  drag(340, 106, 360, 106);
  EXPECT_NE(told.find("slid"), std::string::npos);
  told = "";
  click(610, 106);
  click(710, 106);
  EXPECT_EQ(told, "ticked clicked ");
  click(1060, 106);
  EXPECT_TRUE(text->focused);
  click(820, 106);
  frames(2);
  EXPECT_TRUE(screen->subState);
}

TEST_F(WidgetsTest, TheScrollBarAsksForWhatTheMousePointsAt) {
  double asked = -1;
  auto bar = make<UIScrollBar>(600, 100, 1000, 0, 100, 20, 460.0);  // 0.4 pixels for each of 1150
  bar->onChange = Function([&](double value) { asked = value; });
  screen->add(bar);
  auto camera = make<FlxCamera>();
  camera->scroll->set(0, -50);
  FlxG::cameras->add(camera, false);
  bar->camera = camera;  // so it stands from 150 to 610
  frames(2);
  // The value is centred on the mouse: 370 is 220 pixels down, 220 / 0.4 = 550, less half the size
  // of 100 is 500. At 155 that would be negative and becomes 0. 605 is at 1137.5, past the length
  // of 1000, and the 500 from before stands.
  for (auto [y, value] : {std::pair{155.0, 0.0}, {370.0, 500.0}, {605.0, 500.0}}) {
    click(610, y);
    EXPECT_EQ(asked, value) << y;
  }
  // Nothing to scroll means nothing to divide by. The click must ask for nothing, so the last
  // value stays.
  bar->length = bar->size = 0;
  click(610, 370);
  EXPECT_EQ(asked, 500);
}

// Five buttons of 40 pixels, 50 apart; the first one's middle is at 161.
class ButtonListTest : public WidgetsTest {
 protected:
  void SetUp() override {
    WidgetsTest::SetUp();
    list = make<UIButtonList>(100, 100, 300, 231, "List", flixel::FlxPoint::get(280, 40), nullptr, 10.0);
    // Writes each move as name, old index and new index: "b10 " is b going from 1 to 0.
    list->dragCallback = Function([](const Ref<UIButton>& button, int from, int to) {
      moves += (button->field->text.get() + Value(from).toString() + Value(to).toString() + " ").str();
    });
    screen->add(list);
    stage->mouseMove(250, 160);
    for (const char* name : {"a", "b", "c", "d", "e"})
      list->add(make<UIButton>(0, 0, name, Function([name] { clicked += name; }), 280, 40));
    // Lets the rows glide to their places. What the callbacks noted on the way is thrown away
    // afterwards, so tests begin with empty logs.
    frames(60);
    moves = clicked = "";
  }
  void TearDown() override {
    list = nullptr;
    WidgetsTest::TearDown();
  }
  static std::string order() {
    std::string names;
    for (const Ref<flixel::FlxBasic>& button : list->buttons->members)
      names += button.as<UIButton>()->field->text.get().str();
    return names;
  }
  // Leaves the button pressed, so that a test can look at the list in mid-drag; drop() has to
  // follow. The small steps let the list see the way and not just its end.
  static void drag(double from, double to, int steps = 20) {
    stage->mouseMove(250, from);
    frames(2);
    stage->mouseButton(0, true);
    frame();
    for (int i = 1; i <= steps; ++i) {
      stage->mouseMove(250, from + (to - from) * i / steps);
      frame();
    }
    frames(20);
  }
  static void drop() {
    stage->mouseButton(0, false);
    frames(60);
  }
  static inline Ref<UIButtonList> list;
  static inline std::string moves, clicked;
};

TEST_F(ButtonListTest, DraggingReordersAndClickingDoesNot) {
  click(250, 160);
  EXPECT_EQ(clicked, "a");
  EXPECT_EQ(order(), "abcde");
  // 65 pixels take the middle of a from 161 to 226, past the middle of b at 211 but not that of c
  // at 261. So it moves by one place.
  drag(160, 225);
  drop();
  EXPECT_EQ(order(), "bacde");
  // Both rows that changed places are reported, in their new order.
  EXPECT_EQ(moves, "b10 a01 ");
  EXPECT_EQ(clicked, "a");  // the end of a drag is no click
  EXPECT_NEAR(list->buttons->members[1].as<UIButton>()->y.get(), 50, 0.1);
}

// With a pen the way there and the press come together.
TEST_F(ButtonListTest, AClickMeansTheRowThatIsUnderTheMouseNow) {
  for (const auto& [y, name] : {std::pair(310, "d"), {160, "a"}, {210, "b"}}) {
    // The mouse rests elsewhere first, on d or, for b, outside the list. The move and the press
    // then come without a frame between them, so a row remembered from the last frame would be the
    // wrong one.
    stage->mouseMove(250, y == 210 ? 700 : 310);
    frames(2);
    clicked = "";
    stage->mouseMove(250, y);
    stage->mouseButton(0, true);
    frames(3);
    // Holding the button still is not a drag yet.
    EXPECT_FALSE(list->dragging);
    EXPECT_EQ(list->curMoving.as<UIButton>()->field->text, name);
    stage->mouseButton(0, false);
    frames(3);
    EXPECT_EQ(clicked, name);
  }
  // A slow frame sees the next press, but not the end of the last one.
  for (int y : {310, 160}) {
    // Release, move and press all fall between two frames. The list held d and still sees the
    // button down at 160; it must take up a and not drag d there.
    stage->mouseButton(0, false);
    stage->mouseMove(250, y);
    stage->mouseButton(0, true);
    frames(3);
  }
  EXPECT_EQ(list->curMoving.as<UIButton>()->field->text, "a");
  drop();
  EXPECT_EQ(order(), "abcde");
  EXPECT_EQ(moves, "");
}

TEST_F(ButtonListTest, ARowIsSeenWhereverItComes) {
  // Leaves a gap where e was. Flixel groups put a new member into the first empty place, so z ends
  // up there.
  list->buttons->members.set(4, nullptr);
  const auto last = make<UIButton>(0, 0, "z", nullptr, 280, 40), first = make<UIButton>(0, 0, "y", nullptr, 280, 40);
  list->add(last);
  frames(2);
  EXPECT_TRUE(last->visible);
  list->insert(first, 0);
  frames(2);
  EXPECT_TRUE(first->visible);
  EXPECT_EQ(order(), "yabcdz");
}

// A list that is scrolled down must neither run away nor refuse to go up.
TEST_F(ButtonListTest, ScrollsTowardsTheEndWhereOneDrags) {
  // Thirty rows at 50 pixels each make 1500, far more than the list's height of 231.
  for (int i = 0; i < 25; ++i) list->add(make<UIButton>(0, 0, "x", nullptr, 280, 40));
  frames(60);
  list->buttonCameras->scroll->y = 600;
  // This drag stays away from both edges of the list, so the scroll may hardly change.
  drag(245, 268);
  EXPECT_NEAR(list->buttonCameras->scroll->y, 600, 15);
  // Near the upper edge with the button still down, the list has to scroll up.
  stage->mouseMove(250, 140);
  frames(20);
  EXPECT_LT(list->buttonCameras->scroll->y, 550);
  drop();
}

TEST_F(ButtonListTest, AButtonMayRemoveItself) {
  Ref<UIButton> first = list->buttons->members[0].as<UIButton>();
  // Holds a plain pointer, because a reference to the button in its own callback would keep it
  // alive for good. The test's reference goes too, so the list removes a button whose callback is
  // still running.
  first->callback = Function([button = first.get()] { list->remove(button); });
  first = nullptr;
  click(250, 160);
  frames(60);
  EXPECT_EQ(order(), "bcde");
  // Every row behind the gap moves up by one and is reported.
  EXPECT_EQ(moves, "b10 c21 d32 e43 ");
  EXPECT_FALSE(list->curMoving);
}

// A camera may have no filter list at all, which counts as none.
int filters(const Ref<FlxCamera>& camera) { return camera->filters ? camera->filters.length() : 0; }

TEST_F(WidgetsTest, DialogsBlurWhatIsBelowOnceAndClearIt) {
  // Compared at the end: each dialog brings a camera and has to take it away again.
  const int cameras = FlxG::cameras->list.length();
  auto first = make<UISubstateWindow>(false), second = make<UISubstateWindow>(false);
  // An odd width puts the middle at (1280 - 561) / 2 = 359.5. The scroll must still be a whole
  // number.
  first->winWidth = 561;
  screen->openSubState(first);
  frames(60);
  EXPECT_EQ(first->subCam->scroll->x, -359);
  EXPECT_EQ(first->subCam->zoom, 1);
  // The second dialog lies above the first, which has already blurred the game. The game must not
  // be blurred again, and closing the second may only clear the first.
  first->openSubState(second);
  frames(2);
  EXPECT_EQ(filters(FlxG::camera), 1);
  EXPECT_EQ(filters(first->subCam), 1);
  EXPECT_EQ(filters(second->subCam), 0);
  second->close();
  frames(2);
  EXPECT_EQ(filters(FlxG::camera), 1);
  EXPECT_EQ(filters(first->subCam), 0);
  first->close();
  frames(2);
  EXPECT_EQ(filters(FlxG::camera), 0);
  EXPECT_EQ(FlxG::cameras->list.length(), cameras);
}

TEST_F(ButtonListTest, RowsOfPropertiesRemoveThemselves) {
  using editors::extra::PropertyButton;
  while (list->buttons->members.length()) list->remove(list->buttons->members[0].as<UIButton>());
  for (const char* name : {"one", "two"}) list->add(make<PropertyButton>(name, "1", list));
  frames(60);
  auto fresh = make<PropertyButton>("new", "1", list);
  EXPECT_GT(fresh->deleteButton->x, fresh->valueText->x) << "before its first update, too";
  auto row = list->buttons->members[0].as<PropertyButton>();
  // The button's x counts from within the list, which begins at 100. The 12 pixels more lead into
  // the button, and 160 is the first row.
  click(row->deleteButton->x + 112, 160);
  frames(2);
  ASSERT_EQ(list->buttons->members.length(), 1);
  EXPECT_EQ(list->buttons->members[0].as<PropertyButton>()->propertyText->label->text, "two");
}

// A class from a script has to work as a state like a native one: its overrides are called by the
// engine, and super leads back to UIState.
TEST_F(WidgetsTest, ScriptsMakeEditorsOfTheirOwn) {
  auto script = backend::scripting::Script::fromString(R"(
    import jivo.editors.ui.UIState; import jivo.editors.ui.UIButton;
    class Editor extends UIState {
      var frames = 0; var clicks = 0;
      function create() { super.create(); add(new UIButton(100, 100, "Click", function() clicks++)); }
      function update(elapsed) { super.update(elapsed); frames++; }
    }
    function make() return new Editor();)",
                                                       "own.hx");
  script->load();
  Value editor = script->call("make"_s);
  open(editor.to<Ref<flixel::FlxState>>());
  frames(40);
  click(120, 110);
  // click() runs frames of its own, so the count has to be above the 40.
  EXPECT_GT(Reflect::field(editor, "frames"_s).toInt(), 40);
  EXPECT_EQ(Reflect::field(editor, "clicks"_s).toInt(), 1);
}

TEST_F(WidgetsTest, AMenuThatWasRefusedOpensNextTime) {
  auto script = make<backend::scripting::DummyScript>("strict");
  int menus = 0;
  // Refuses the first substate only.
  script->set("onOpenSubState", Function([&](const Ref<backend::scripting::events::CancellableEvent>& event) {
                if (menus++ == 0) event->cancel();
              }));
  screen->stateScripts->add(script);
  auto bar = make<UITopMenu>(Array<UIContextMenuOption>{{{"label", "File"}, {"childs", Array<Record>::make()}}});
  screen->add(bar);
  frames(2);
  // After the refusal the button must not believe its menu is open, or the second click would
  // close it instead of opening it.
  for (const bool opens : {false, true}) {
    click(10, 10);
    frames(3);
    EXPECT_EQ(UIUtil::contextMenuOpened(bar->members[0].as<UITopMenuButton>()->curMenu), opens);
    EXPECT_EQ(!!screen->subState, opens);
  }
  EXPECT_EQ(menus, 2);
}

class SaveWarningTest : public WidgetsTest {
 protected:
  void SetUp() override {
    WidgetsTest::SetUp();
    saves = 0;
    SaveWarning::selectionClass = classOf<UIState>();
    // Whether saving worked is told by the count of refusals and not by the return value. The
    // first save is refused and later ones succeed, though all return false.
    SaveWarning::saveFunc = Function([] {
      if (++saves == 1) ++editors::dialog::refusals;
      return false;  // as the last line of a script may: it says nothing
    });
    // Set once the screen is open. Tests that move on to another state set it again there.
    SaveWarning::showWarning = true;
  }
  // Whether the window would close now.
  static bool closeWindow() {
    // The verdict is there after the dispatch; the frames let the question appear, or go, before
    // the test looks.
    program->window->onClose->dispatch();
    frames(2);
    return !program->window->onClose->canceled;
  }
  // Gives null if nothing, or something else, lies over the state.
  static Ref<UIWarningSubstate> question(const Ref<flixel::FlxState>& over = screen) {
    return over->subState.as<UIWarningSubstate>();
  }
  // Calls the button's callback directly, so the mouse plays no part. It returns right after,
  // since the callback may change the members that the loop walks through.
  static void answer(const char* label) {
    for (const Ref<flixel::FlxBasic>& member : top()->members)
      if (Ref<UIButton> button = member.as<UIButton>(); button && button->field->text == label) {
        button->callback();
        frames(2);
        return;
      }
    FAIL() << "no button " << label;
  }
  static inline int saves = 0;
};

TEST_F(SaveWarningTest, TheWindowStaysUntilItIsAnswered) {
  auto dialog = make<UISubstateWindow>(false);
  screen->openSubState(dialog);
  frames(2);
  EXPECT_FALSE(closeWindow());
  // The question opens over the dialog and not in its place.
  ASSERT_TRUE(question(dialog));  // what was typed into the dialog isn't lost
  answer("Cancel");
  EXPECT_EQ(screen->subState.get(), dialog.get());
  EXPECT_FALSE(closeWindow());
  answer("Save & Exit Game");  // it couldn't be saved
  EXPECT_EQ(saves, 1);
  EXPECT_FALSE(closeWindow());
  answer("Cancel");
  SaveWarning::showWarning = false;
  EXPECT_TRUE(closeWindow());
}

TEST_F(SaveWarningTest, WhoClosesAgainHasSeenTheQuestion) {
  stage->activate(false);  // the game waits in the background, and draws nothing
  // Closing is refused, but the question can't be shown yet. Time spent in the background doesn't
  // count as having seen it, so the second attempt is refused as well.
  EXPECT_FALSE(closeWindow());
  frames(60);
  EXPECT_FALSE(closeWindow());
  EXPECT_FALSE(question());
  stage->activate(true);
  frames(2);
  ASSERT_TRUE(question());
  EXPECT_FALSE(closeWindow()) << "a double click";
  EXPECT_FALSE(question()->subState) << "one question is enough";
  // Once the question has been on the screen for a while, closing again is taken as the answer.
  frames(60);
  EXPECT_TRUE(closeWindow());
}

TEST_F(SaveWarningTest, AQuestionThatIsGoneWasNotAsked) {
  auto dialog = make<UISubstateWindow>(false);
  // The lambdas use the dialog of the current round, which the loop replaces each time.
  const std::pair<const char*, Function> ends[] = {
      {"what lies below it closes", Function([&] { dialog->close(); })},
      {"another takes its place", Function([&] { dialog->openSubState(make<UISubstateWindow>(false)); })},
      {"a script goes elsewhere", Function([&] {
         screen = open(make<UIState>(false));
         SaveWarning::showWarning = true;
       })}};
  for (const auto& [how, end] : ends) {
    screen->openSubState(dialog = make<UISubstateWindow>(false));
    frames(2);
    EXPECT_FALSE(closeWindow());
    ASSERT_TRUE(question(dialog)) << how;
    end();
    // The same wait would let the window close if the question were still up. As it went
    // unanswered, it has to be asked anew.
    frames(60);
    EXPECT_FALSE(closeWindow()) << how;
    EXPECT_TRUE(top().as<UIWarningSubstate>()) << how;
    answer("Cancel");
    screen->closeSubState();
    frames(2);
  }
}

TEST_F(SaveWarningTest, TheQuestionWaitsForTheCurtain) {
  using backend::MusicBeatTransition;
  screen->openSubState(make<MusicBeatTransition>());
  frame();
  // Several attempts during the transition must neither replace it nor pile up questions.
  for (int i = 0; i < 3; ++i, frames(10)) EXPECT_FALSE(closeWindow());
  EXPECT_TRUE(top().as<MusicBeatTransition>());
  // Nobody asks again here: the request is remembered and the question comes by itself when the
  // transition is over.
  ASSERT_TRUE(until([] { return !!question(); }));
  EXPECT_FALSE(closeWindow()) << "nobody can have read it";
  answer("Cancel");
  EXPECT_FALSE(screen->subState);

  auto next = make<UIState>(false);
  // The same while states are switched: the request made before has to reach the next state.
  FlxG::switchState(next);
  frames(2);
  EXPECT_FALSE(closeWindow());
  ASSERT_TRUE(until([&] { return FlxG::state.get().get() == next.get(); }));
  SaveWarning::showWarning = true;
  ASSERT_TRUE(until([&] { return !!question(next); }));
}

TEST_F(SaveWarningTest, ScriptsCanReplaceTheQuestionButNotLeaveItOut) {
  Ref<UISubstateWindow> own;
  auto script = make<backend::scripting::DummyScript>("refusing");
  script->set("onOpenSubState", Function([&](const Ref<backend::scripting::events::CancellableEvent>& event) {
                event->cancel();
                // Calls the base class directly, past the event. Through the overridden method
                // this handler would be called again.
                if (own) screen->flixel::FlxState::openSubState(own);
              }));
  screen->stateScripts = make<backend::scripting::ScriptPack>("screen");
  screen->stateScripts->add(script);
  // The script refuses without offering anything, so the question is shown in spite of it.
  EXPECT_FALSE(closeWindow());
  ASSERT_TRUE(question());
  answer("Cancel");
  // Now the script opens a dialog of its own, which counts as the question, including the time it
  // has to be seen.
  own = make<UISubstateWindow>(false);
  EXPECT_FALSE(closeWindow());
  EXPECT_EQ(screen->subState.get(), own.get());
  frames(60);
  EXPECT_TRUE(closeWindow()) << "it was seen";
}

TEST_F(SaveWarningTest, DialogsThatSaveGoForGood) {
  size_t left = 0;
  for (int visit = 0; visit < 6; ++visit) {
    auto dialog = make<UISubstateWindow>(false);
    screen->openSubState(dialog);
    frames(2);
    // The dialog holds an ending that holds the dialog. Unless closing breaks this circle, no
    // dialog would ever be freed.
    editors::dialog::addEnding(dialog.get(), Function(dialog, &UISubstateWindow::saveAndClose));
    std::exchange(dialog, nullptr)->close();
    frames(2);
    Heap::collect();
    // Measured after the second visit, when what is created only once exists already. Four more
    // visits may then add next to nothing.
    if (visit == 1) left = Heap::objects();
  }
  EXPECT_LT(Heap::objects(), left + 20);
}

TEST_F(SaveWarningTest, WhatIsEnteredInADialogCounts) {
  SaveWarning::showWarning = false;
  auto dialog = make<UISubstateWindow>(false);
  dialog->winTitle = "Harbour";
  bool complete = false;
  int handedOver = 0;
  // An incomplete dialog refuses, which counts like a failed save; a complete one hands its
  // contents over.
  dialog->save = Function([&] { ++(complete ? handedOver : editors::dialog::refusals); });
  screen->openSubState(dialog);
  frames(2);
  EXPECT_TRUE(closeWindow()) << "it is as it was opened";
  // A click into the dialog is enough for it to count as changed.
  click(640, 360);
  EXPECT_FALSE(closeWindow());
  ASSERT_TRUE(question(dialog));
  EXPECT_NE(question(dialog)->message.view().find("\"Harbour\""), std::string_view::npos);
  answer("Save & Exit Game");
  // The dialog comes first: if it refuses, it stays open and the screen's own save isn't even
  // tried.
  EXPECT_EQ(screen->subState.get(), dialog.get()) << "it isn't complete";
  EXPECT_EQ(saves, 0);
  complete = true;
  EXPECT_FALSE(closeWindow());
  answer("Save & Exit Game");
  EXPECT_EQ(handedOver, 1);
  EXPECT_EQ(saves, 1) << "with what came from the dialog; this one fails";
  // The dialog handed over its contents and is gone, even though the save after it was refused.
  EXPECT_FALSE(screen->subState);
  EXPECT_TRUE(closeWindow());
}

TEST_F(SaveWarningTest, AnEditorIsLeftOnceItsWorkIsSaved) {
  // As editors do: from a menu, which closes in the same moment.
  Function exit([] { SaveWarning::triggerWarning(); });
  auto menu = screen->openContextMenu({{{"label", "Exit"}, {"onSelect", exit}}});
  frames(2);
  // The menu closes while its option is being handled, and must not take the new question with it.
  menu->select(menu->options[0]);
  frames(2);
  ASSERT_TRUE(question());
  answer("Save & Exit To Menu");
  // The first save is refused, so the editor stays. Only the second attempt leads away from it.
  EXPECT_FALSE(screen->subState);
  EXPECT_EQ(FlxG::state.get().get(), screen.get());
  SaveWarning::triggerWarning();
  frames(2);
  answer("Save & Exit To Menu");
  EXPECT_TRUE(until([] { return FlxG::state.get().get() != screen.get(); }));
  // Both must be reset on leaving, or the next screen would hold the window open for work that is
  // saved.
  EXPECT_FALSE(SaveWarning::showWarning);
  EXPECT_FALSE(WindowUtils::preventClosing);
}

TEST(UIUtilTest, KeysHaveShortNames) {
  const std::pair<int, const char*> cases[] = {{FlxKey::CONTROL, "Ctrl"},  {FlxKey::ONE, "1"},
                                               {FlxKey::NUMPADONE, "[1]"}, {FlxKey::NUMPADPLUS, "[+]"},
                                               {FlxKey::PAGEUP, "Pageup"}, {FlxKey::F5, "F5"}};
  for (auto [key, name] : cases) EXPECT_EQ(UIUtil::toUIString(key), name);
  // Only the first letter of each word changes; the double space and the other capitals stay.
  EXPECT_EQ(UIUtil::prettify("hello  WORLD"), "Hello  World");
}

}  // namespace
}  // namespace jivo
