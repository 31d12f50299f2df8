/*
 * A screen for trying out the editor widgets by hand: a top menu, checkboxes, buttons, a text box,
 * a resizing panel, warnings and a context menu. create() builds the widgets once, and update()
 * only waits for a right click. Most actions just trace a message, so that a click can be checked
 * in the log; "Exit" leads back to the main menu.
 */
#include "jivo/editors/UIDebugState.h"

#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/tweens/FlxTween.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/system/framerate/Framerate.h"
#include "jivo/editors/ui/UIButton.h"
#include "jivo/editors/ui/UICheckbox.h"
#include "jivo/editors/ui/UITextBox.h"
#include "jivo/editors/ui/UITopMenu.h"
#include "jivo/editors/ui/UIWarningSubstate.h"
#include "jivo/menus/MainMenuState.h"
#include "runtime/Trace.h"

namespace jivo::editors {

using flixel::FlxG;
using flixel::FlxSprite;
using flixel::tweens::FlxTween;
using ui::UIContextMenuOption;
using ui::WarningButtonDef;

using Options = Array<UIContextMenuOption>;

// The function keeps only the pointer, so "text" must outlive it, as string literals do.
static Function tracing(const char* text) {
  return Function([text] { ::trace(text); });
}

void UIDebugState::construct(bool scriptsAllowed, const String& scriptName) {
  UIState::construct(scriptsAllowed, scriptName);
}

void UIDebugState::create() {
  UIState::create();
  backend::system::framerate::Framerate::offset->y = 270;  // moves the frame rate display below the widgets
  FlxG::mouse->visible = FlxG::mouse->useSystemCursor = true;
  Ref<FlxSprite> back = make<FlxSprite>();
  back->makeSolid(FlxG::width, FlxG::height, 0xff444444);
  // Without arguments this sets both factors to 0, so the background stays in place when the
  // camera scrolls. It is added first, so that it is drawn behind the widgets.
  back->scrollFactor->set();
  add(back);

  // The menu state is created on the click, not together with this screen.
  Function exit([] { FlxG::switchState(make<menus::MainMenuState>()); });
  Options file{{{"label", "New"}},
               {{"label", "Open"}},
               {{"label", "Save"}},
               {{"label", "Save As..."}},
               nullptr,
               {{"label", "Exit"}, {"onSelect", exit}}};
  add(make<ui::UITopMenu>(
      Options{{{"label", "File"}, {"childs", file}}, {{"label", "Edit"}}, {{"label", "View"}}, {{"label", "Help"}}}));
  add(make<ui::UICheckbox>(10, 40, "Test unchecked"));
  add(make<ui::UICheckbox>(10, 70, "Test checked", true));
  add(make<ui::UIButton>(10, 100, "Test button", tracing("Hello, World!"), 130));
  add(make<ui::UIButton>(10, 140, "Warning test",
                         flixel::util::whileAlive(this, [this] { warn(Array<String>::make()); }), 130));
  // Four more labels make six buttons in total, to show how the dialog copes with too many.
  add(make<ui::UIButton>(10, 180, "Warning test (Overflowing)",
                         flixel::util::whileAlive(this, [this] { warn({"1", "2", "3", "4"}); }), 130, 48));
  add(make<ui::UITextBox>(10, 236));

  auto panel = make<ui::UISliceSprite>(650, 350, 30, 30, "editors/ui/context-bg");
  add(panel);
  // Width and height change together from 12 to 200: a share of 0.5 gives 106. This shows how the
  // slices adapt to small and large sizes.
  auto grow = [this, panel](double share) { panel->bWidth = panel->bHeight = static_cast<int>(lerp(12, 200, share)); };
  // The tween runs back and forth without end, two seconds each way, and isn't owned by this
  // screen. whileAlive() keeps it from calling "grow" once the screen is gone.
  FlxTween::num(0, 1, 2, {{"type", FlxTween::PINGPONG}}, flixel::util::whileAlive(this, grow));
}

// Opens a warning with two fixed buttons, followed by one for each label in "more". Only the first
// button has an action; the others have just a label.
void UIDebugState::warn(const Array<String>& more) {
  Array<WarningButtonDef> buttons{{{"label", "Alt. Choice"}, {"onClick", tracing("Alt. Choice clicked!")}},
                                  {{"label", "OK"}}};
  for (const String& label : more) buttons.push({{"label", label}});
  openSubState(make<ui::UIWarningSubstate>("Test", "This is a test message", buttons));
}

void UIDebugState::update(double elapsed) {
  UIState::update(elapsed);
  // Reacts to the release of the button, so holding it down doesn't open a menu in each frame.
  if (!FlxG::mouse->justReleasedRight) return;
  // "Test 3" has child options instead of an action, to test nested menus.
  openContextMenu(
      {{{"label", "Test 1"}, {"onSelect", tracing("Test 1 clicked")}},
       {{"label", "Test 2"}, {"onSelect", tracing("Test 2 clicked")}},
       {{"label", "Test 3"}, {"childs", Options{{{"label", "Test 4"}, {"onSelect", tracing("Test 4 clicked")}}}}}});
}

}  // namespace jivo::editors
