// The way to the editors, by keys and mouse.
#include "flixel/input/mouse/FlxMouse.h"
#include "jivo/FileDialogs.h"
#include "jivo/Screen.h"
#include "jivo/backend/MusicBeatState.h"
#include "jivo/backend/scripting/DummyScript.h"
#include "jivo/backend/scripting/events/CancellableEvent.h"
#include "jivo/editors/DebugOptions.h"
#include "jivo/editors/EditorPicker.h"
#include "jivo/editors/EditorPickerOption.h"
#include "jivo/editors/SaveSubstate.h"
#include "jivo/editors/UIDebugState.h"
#include "jivo/editors/UndoList.h"
#include "jivo/editors/character/CharacterSelection.h"
#include "jivo/editors/ui/UIButton.h"
#include "jivo/editors/ui/UIWarningSubstate.h"
#include "jivo/menus/MainMenuState.h"
#include "jivo/options/Options.h"
#include "jivo/options/OptionsScreen.h"
#include "runtime/Files.h"

namespace jivo::editors {
namespace {

using menus::MainMenuState;

class EditorsTest : public ScreenTest {
 protected:
  // In the dialog that is open.
  static void clickButton(const std::string& label) {
    // A button's place is in the world of its camera, so the scroll is taken off to get the point
    // on the screen, and half the size is added to hit the middle. The camera is the one it was
    // last drawn with, so the dialog must have been drawn before.
    for (const Ref<flixel::FlxBasic>& member : top()->members) {
      Ref<ui::UIButton> button = member.as<ui::UIButton>();
      if (!button || button->field->text != String(label)) continue;
      Ref<flixel::FlxCamera> camera = button->__lastDrawCameras[0];
      click(button->x - camera->scroll->x + button->bWidth / 2.0,
            button->y - camera->scroll->y + button->bHeight / 2.0);
      return frames(2);
    }
    ADD_FAILURE() << "no button " << label;
  }
  static Ref<EditorPicker> openPicker() {
    Ref<MainMenuState> menu = open(make<MainMenuState>());
    // The picker is itself a substate of the menu, so whatever substate the menu opens with has to
    // be gone before the key is pressed.
    until([&] { return !menu->subState; });
    press('7');
    return menu->subState.as<EditorPicker>();
  }
};

TEST_F(EditorsTest, ThePickerLeadsToEachEditorAndBack) {
  // Hidden first, to show that the picker brings the pointer out and hides it again on leaving.
  FlxG::mouse->visible = false;
  Ref<EditorPicker> picker = openPicker();
  ASSERT_TRUE(picker);
  EXPECT_TRUE(FlxG::mouse->visible);
  EXPECT_EQ(picker->curSelected, 0) << "where the mouse rests doesn't count";
  press(SDLK_UP);
  EXPECT_EQ(picker->curSelected, 4) << "round the top";
  // Two notches down from the last of five entries go round the end: 4 + 2 = 6, which is entry 1.
  turnWheel(-2);
  EXPECT_EQ(picker->curSelected, 1);
  stage->mouseMove(600, 500);
  frame();
  EXPECT_EQ(picker->curSelected, 3);
  // A pointer above the window counts as being on the first entry.
  stage->mouseMove(600, -20);
  frame();
  EXPECT_EQ(picker->curSelected, 0);
  press(SDLK_BACKSPACE);
  EXPECT_TRUE(picker->destroyed);
  EXPECT_TRUE(now<MainMenuState>());
  EXPECT_FALSE(FlxG::mouse->visible);

  picker = openPicker();
  click(600, 200);
  // Once an entry is chosen, Backspace no longer closes the picker, and the editor still comes.
  press(SDLK_BACKSPACE);  // too late
  ASSERT_TRUE(until([] { return !!now<character::CharacterSelection>(); }));
  Ref<character::CharacterSelection> selection = now<character::CharacterSelection>();
  until([&] { return !selection->subState; });
  EXPECT_EQ(selection->main->curSelected, 1) << "the first character";
  // Row 0 lies above the first character and opens a warning instead of an editor.
  press(SDLK_UP);
  press(SDLK_RETURN);
  ASSERT_TRUE(selection->subState.as<ui::UIWarningSubstate>());
  // clickButton takes the place a button has at that moment, so the dialog must have stopped
  // moving.
  frames(60);  // it pops up
  clickButton("Ok");
  EXPECT_FALSE(selection->subState);
  EXPECT_TRUE(FlxG::mouse->visible);
  press(SDLK_BACKSPACE);
  EXPECT_TRUE(until([] { return !!now<MainMenuState>(); }));
  EXPECT_FALSE(FlxG::mouse->visible) << "songs go without it";
}

TEST_F(EditorsTest, ThePickerComesBackWhenAScriptKeepsTheScreen) {
  Ref<EditorPicker> picker = openPicker();
  auto script = make<backend::scripting::DummyScript>("refusing");
  // The picker only asks for the new screen; a script of the menu below can cancel the switch.
  // Then the picker has to undo what it did for leaving, or it would stay on the screen deaf to
  // keys.
  script->set("onStateSwitch",
              Function([](const Ref<backend::scripting::events::CancellableEvent>& event) { event->cancel(); }));
  now<MainMenuState>()->stateScripts->add(script);
  press(SDLK_UP);
  press(SDLK_RETURN);
  // selected stays true while the switch is under way and falls back once it is refused.
  EXPECT_TRUE(picker->selected);
  ASSERT_TRUE(until([&] { return !picker->selected; }));
  EXPECT_TRUE(now<MainMenuState>());
  // Left on, this would also take the transition from the next switch, which has nothing to do
  // with the picker.
  EXPECT_FALSE(backend::MusicBeatState::skipTransOut);
  press(SDLK_UP);
  // Up from entry 4, which was chosen above, gives 3.
  EXPECT_EQ(picker->curSelected, 3) << "it listens again";
}

TEST_F(EditorsTest, AScriptsOwnEntryMayBringItsScreen) {
  const Ref<EditorPicker> picker = openPicker();
  const auto tool = make<flixel::FlxState>();
  // The entry gets a finished state instead of a class, and the game must go on with that same
  // object, hence the comparison of pointers.
  picker->options[0].set("state"_s, tool);
  press(SDLK_RETURN);
  EXPECT_TRUE(until([&] { return FlxG::state.get() == tool; }));
}

TEST_F(EditorsTest, DebugOptionsWriteTheSettings) {
  Ref<DebugOptions> menu = open(make<DebugOptions>());
  until([&] { return !menu->subState; });
  // The selection starts on the first row: one step down is the switch for the sounds, four more
  // lead to the time between automatic saves. Both go straight into the static fields of Options.
  press(SDLK_DOWN);
  press(SDLK_RETURN);
  EXPECT_FALSE(options::Options::editorSFX);
  for (int i = 0; i < 4; ++i) press(SDLK_DOWN);
  press(SDLK_RIGHT);
  EXPECT_EQ(options::Options::charterAutoSaveTime, 330);
}

TEST_F(EditorsTest, SaveAsWritesWhereTheDialogSays) {
  const FileDialogs dialogs;
  // Neither new nor deep exists, so saving has to create the folders on the way.
  const std::string target = dialogs.folder + "/new/deep/events.json";
  Ref<ui::UIState> editor = open(make<ui::UIState>(false));
  until([&] { return !editor->subState; });
  int saved = 0;
  auto save = [&] {
    // This folder doesn't exist either. The dialog must then be offered the nearest one above that
    // does, with the file name kept, as the last check shows.
    const String file = dialogs.folder + "/not/there/events.json";
    auto dialog = make<SaveSubstate>("{}", SaveSubstateOptions{{"defaultSaveFile", file}});
    // The callback throws after counting. The dialog must close all the same, or the wait below
    // would fail.
    dialog->onSaved = Function([&saved] {
      ++saved;
      throwError("A script's slip");
    });
    editor->openSubState(dialog);
    frames(3);
    // The editor underneath stands still while the dialog is open.
    EXPECT_FALSE(editor->persistentUpdate);
    EXPECT_TRUE(wait([&] { return !editor->subState; }));
  };

  // An empty answer is what a cancelled dialog gives.
  dialogs.answer("");
  save();
  EXPECT_EQ(saved, 0) << "cancelled";
  dialogs.answer(target);
  save();
  EXPECT_EQ(saved, 1);
  EXPECT_EQ(files::readText(target), "{}");
  const std::string asked = dialogs.asked();
  EXPECT_NE(asked.find("--save"), std::string::npos) << asked;
  // Each letter is given in both cases, so that files ending in .JSON are listed too.
  EXPECT_NE(asked.find("*.[jJ][sS][oO][nN]"), std::string::npos) << asked;
  EXPECT_NE(asked.find(dialogs.folder + "/events.json"), std::string::npos) << asked;
}

TEST_F(EditorsTest, UndoneAndNewEditsAreUnsavedWhateverTheirNumber) {
  auto undos = make<UndoList>();
  undos->addToUndo("a");
  undos->save();
  EXPECT_FALSE(undos->unsaved);
  // Going back from the saved edit makes the work unsaved, and redoing that same edit makes it
  // saved again.
  undos->undo();
  EXPECT_TRUE(undos->unsaved);
  undos->redo();
  EXPECT_FALSE(undos->unsaved);
  undos->undo();
  // A new edit after an undo drops what could be redone. The list is again one long, as when it
  // was saved, so comparing lengths would wrongly call it saved.
  undos->addToUndo("b");
  EXPECT_TRUE(undos->unsaved) << "as many as were saved, but others";
  EXPECT_TRUE(undos->redo().isNull());

  // 130 edits against a limit of 120: the oldest ten fall out.
  for (int i = 0; i < 130; ++i) undos->addToUndo(i);
  EXPECT_EQ(undos->undoList.length(), 120);
  undos->save();
  // The full list drops one edit for the new one and stays at 120, so here too the length can't
  // tell that something changed.
  undos->addToUndo("one more");
  EXPECT_TRUE(undos->unsaved);
  // A limit below zero keeps no edits at all, so there is nothing to undo.
  options::Options::maxUndos = -1;
  undos->addToUndo("none");
  EXPECT_TRUE(undos->undo().isNull());
  // The limit is static and would otherwise hold for the tests that follow.
  options::Options::maxUndos = 120;
}

}  // namespace
}  // namespace jivo::editors
