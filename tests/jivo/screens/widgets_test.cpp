#include "flixel/input/keyboard/FlxKey.h"
#include "jivo/Screen.h"
#include "jivo/editors/ui/IUIFocusable.h"
#include "jivo/editors/ui/UIContextMenu.h"
#include "jivo/editors/ui/UIContextMenuOptionSpr.h"
#include "jivo/editors/ui/UIState.h"
#include "jivo/editors/ui/UIUtil.h"
#include "openfl/ui/Mouse.h"

namespace jivo {
namespace {

using editors::ui::IUIFocusable;
using editors::ui::UIContextMenu;
using editors::ui::UIContextMenuOption;
using editors::ui::UISliceSprite;
using editors::ui::UISprite;
using editors::ui::UIState;
using editors::ui::UIUtil;
using flixel::FlxCamera;
using flixel::input::keyboard::FlxKey;
using openfl::ui::Mouse;

// A box that keeps what was typed.
class Typed : public UISliceSprite, public IUIFocusable {
 public:
  void construct(double x, double y) { UISliceSprite::construct(x, y, 100, 30, "editors/ui/inputbox"); }
  String text = "";
  void onKeyDown(int, int) override {}
  void onKeyUp(int, int) override {}
  void onTextInput(const String& more) override { text += more; }
  void onTextEdit(const String&, int, int) override {}
};

Ref<UISliceSprite> panel(double x, double y, const String& cursor) {
  auto made = make<UISliceSprite>(x, y, 100, 100, "editors/ui/button");
  made->cursor = cursor;
  return made;
}

class WidgetsTest : public ScreenTest {
 protected:
  void SetUp() override {
    screen = open(make<UIState>(false));
    until([] { return !screen->subState; });
  }
  void TearDown() override {
    screen = nullptr;
    ScreenTest::TearDown();
  }
  static void type(const String& text) { program->window->onTextInput->dispatch(text); }
  static inline Ref<UIState> screen;
};

TEST_F(WidgetsTest, TheTopmostWidgetGetsTheMouse) {
  auto below = panel(100, 100, "hand"), above = panel(150, 100, "button"), child = panel(120, 120, "ibeam");
  below->members.push(child);
  screen->add(below);
  screen->add(above);
  auto scrolled = panel(500, 100, "hand"), deaf = panel(700, 100, "hand");
  auto camera = make<FlxCamera>();
  camera->scroll->set(100, 0);
  FlxG::cameras->add(camera, false);
  scrolled->camera = camera;
  deaf->selectable = false;
  screen->add(scrolled);
  screen->add(deaf);
  frames(2);

  struct Case {
    double x;
    const UISprite* hovered;
    const char* cursor;
  };
  for (const Case& at : {Case{110, below, "hand"}, {130, child, "ibeam"}, {160, above, "button"}, {250, nullptr, "arrow"},
                         {450, scrolled, "hand"}, {550, nullptr, "arrow"}, {750, nullptr, "arrow"}}) {
    stage->mouseMove(at.x, 150);
    frame();
    for (const Ref<UISliceSprite>& one : {below, above, child, scrolled, deaf})
      EXPECT_EQ(one->hovered, one.get() == at.hovered) << at.x;
    EXPECT_EQ(Mouse::cursor.get(), at.cursor) << at.x;
  }
  stage->mouseMove(160, 150);
  frame();
  EXPECT_TRUE(below->hoveredByChild);
}

TEST_F(WidgetsTest, WhatIsTypedGoesWhereOneClickedLast) {
  auto first = make<Typed>(100, 100), second = make<Typed>(300, 100);
  screen->add(first);
  screen->add(second);
  frames(2);
  type("lost");
  click(120, 110);
  type("a");
  EXPECT_FALSE(FlxG::sound->keysAllowed);  // or "0" would mute the game
  click(320, 110);
  type("b");
  click(600, 500);
  type("lost");
  EXPECT_TRUE(FlxG::sound->keysAllowed);
  EXPECT_EQ(first->text, "a");
  EXPECT_EQ(second->text, "b");

  click(120, 110);
  screen->remove(first);
  first->destroy();
  EXPECT_FALSE(screen->currentFocus);
  click(320, 110);
  open(make<flixel::FlxState>());
  EXPECT_TRUE(FlxG::sound->keysAllowed);
}

TEST_F(WidgetsTest, AWidgetMayDeleteItselfWhenItIsHovered) {
  int calls = 0;
  auto widget = panel(100, 100, "button");
  widget->hoverCallback = Function([&] {
    ++calls;
    screen->remove(screen->hoveredSprite);
    screen->hoveredSprite->destroy();
    throwError("and fail");
  });
  screen->add(widget);
  widget = nullptr;
  frames(2);
  click(150, 150);
  frames(3);
  EXPECT_EQ(calls, 1);
}

TEST_F(WidgetsTest, MenusSelectWhereTheButtonIsLetGo) {
  String selected = "";
  int index = -1;
  Function note([&](const Record& option) { selected = option.get<String>("label"); });
  UIContextMenuOption stays{{"label", "Stay"}, {"onSelect", note}, {"closeOnSelect", false}};
  Array<UIContextMenuOption> options{
      {{"label", "Open"}, {"onSelect", note}, {"keybind", Array<int>{FlxKey::CONTROL, FlxKey::O}}}, nullptr, stays};
  auto menu = screen->openContextMenu(
      options, Function([&](const Ref<UIContextMenu>&, int which, const Record&) { index = which; }), 200, 690);
  frames(3);
  ASSERT_EQ(menu->contextMenuOptions.length(), 2);
  EXPECT_EQ(menu->bg->y + menu->bg->bHeight, 690);  // upwards: there is no room below
  auto row = [&](int number) { return Ref<UISliceSprite>(menu->contextMenuOptions[number]); };

  click(row(1)->x + 10, row(1)->y + 5);
  EXPECT_EQ(selected, "Stay");
  EXPECT_EQ(index, 2);
  EXPECT_TRUE(UIUtil::contextMenuOpened(menu));
  click(row(0)->x + 10, row(0)->y + 5);
  EXPECT_EQ(selected, "Open");
  frame();
  EXPECT_FALSE(screen->subState);
  EXPECT_FALSE(screen->curContextMenu);

  menu = screen->openContextMenu(options);
  frames(2);
  click(900, 300);
  EXPECT_FALSE(screen->subState);
}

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
  auto down = [&](int key) { hold(key), step(), step(); };
  auto up = [&](int key) { release(key), step(); };
  down(SDLK_LCTRL);
  down(SDLK_s);
  EXPECT_EQ(fired, "s");
  up(SDLK_s);
  down(SDLK_LSHIFT);
  down(SDLK_s);
  EXPECT_EQ(fired, "sS");
  for (int key : {SDLK_s, SDLK_LSHIFT, SDLK_LCTRL}) up(key);
  down(SDLK_s);
  EXPECT_EQ(fired, "sSx");
  up(SDLK_s);
}

TEST(UIUtilTest, KeysHaveShortNames) {
  const std::pair<int, const char*> cases[] = {{FlxKey::CONTROL, "Ctrl"}, {FlxKey::ONE, "1"},
                                               {FlxKey::NUMPADONE, "[1]"}, {FlxKey::NUMPADPLUS, "[+]"},
                                               {FlxKey::PAGEUP, "Pageup"}, {FlxKey::F5, "F5"}};
  for (auto [key, name] : cases) EXPECT_EQ(UIUtil::toUIString(key), name);
  EXPECT_EQ(UIUtil::prettify("hello  WORLD"), "Hello  World");
}

}  // namespace
}  // namespace jivo
