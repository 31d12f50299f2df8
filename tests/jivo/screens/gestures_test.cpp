// What the mouse has begun in an editor, and what comes between: another window, a question, a save.
#include "flixel/group/FlxTypedGroup.h"
#include "flixel/math/FlxPoint.h"
#include "jivo/ModScreen.h"
#include "jivo/backend/chart/Chart.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/UndoList.h"
#include "jivo/editors/character/CharacterEditor.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/ui/UIButton.h"
#include "jivo/editors/ui/UIColorwheel.h"
#include "jivo/editors/ui/UINumericStepper.h"
#include "jivo/editors/ui/UIWarningSubstate.h"
#include "jivo/game/PlayState.h"
#include "runtime/Json.h"

namespace jivo {
namespace {

using backend::chart::Chart;
using editors::SaveWarning;
using editors::character::CharacterEditor;
using editors::charter::Charter;
using editors::charter::CharterGridActionType;
using editors::ui::UIButton;
using editors::ui::UISprite;
using editors::ui::UIState;
using game::PlayState;

// Begins a mouse gesture in an editor, lets something come between, raises the button, and checks
// that nothing follows the mouse any more and that undo, redo and the unsaved mark agree with the
// result. dragTo leaves its button down and letGo raises it, so the two belong together. The chart
// editor is tried with every pair of gesture and interruption, the character editor with some of
// them. The last test is about text boxes that lose the focus to a click.
class GesturesTest : public ScreenTest {
 protected:
  struct Place {
    double x, y;
  };
  static void moveTo(Place place) {
    stage->mouseMove(place.x, place.y);
    frames(2);
  }
  static void dragTo(Place from, Place to, int button) {
    moveTo(from);
    stage->mouseButton(button, true);
    // The share 0.0 keeps the mouse at its start for two frames after the press. From x 300 to 340
    // it then stops at 312, 328 and 340.
    for (const double share : {0.0, 0.3, 0.7, 1.0})
      moveTo({from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share});
    // A click with equal places is slow because of this: the button is down for 8 frames in the
    // loop and 20 here.
    frames(20);
  }
  static void shortcut(int key) {
    hold(SDLK_LCTRL);
    press(key);
    release(SDLK_LCTRL);
    frame();
  }

  // The order counts: from WINDOW on, the mouse moves away before the button is up, and the tests
  // compare with >= WINDOW. kNames has the same order.
  enum Between { NOTHING, OTHER_BUTTON, SAVE, AUTOMATIC_SAVE, WINDOW, QUESTION, kBetween };
  static constexpr const char* kNames[] = {"nothing",           "the other button", "a save",
                                           "an automatic save", "another window",   "a question"};
  // Ends with the button up, and the mouse somewhere else.
  static void letGo(int button, int between, Place elsewhere, const std::function<void()>& save) {
    switch (between) {
      case OTHER_BUTTON:
        // This turns 0 into 2 and 2 into 0, so it works for the left and the right button only.
        stage->mouseButton(2 - button, true);
        frames(2);
        stage->mouseButton(2 - button, false);
        break;
      case SAVE: shortcut('s'); break;
      // The time is up at once, so the save falls into the two frames below, while the button is
      // still down.
      case AUTOMATIC_SAVE: Charter::autoSaveTimer = 0; break;
      // The focus comes back only after the button has gone up, so the program is without it at
      // the release.
      case WINDOW: program->window->onFocusOut->dispatch(); break;
      case QUESTION:
        // The question stays open over the editor until the button is up; it is closed further
        // below.
        SaveWarning::triggerWarning();
        frames(2);
        save();  // as "Save & Exit" does
        break;
    }
    frames(2);
    if (between >= WINDOW) moveTo(elsewhere);
    stage->mouseButton(button, false);
    frames(2);
    if (between == WINDOW) program->window->onFocusIn->dispatch();
    if (between == QUESTION) top().as<editors::ui::UIWarningSubstate>()->close();
    frames(3);
    moveTo(elsewhere);
  }

  Mod mod;
};

// The chart is written anew for each pair of gesture and interruption, and the result is compared
// with that of the same gesture undisturbed.
TEST_F(GesturesTest, NoneGoesOnWithoutItsButtonInTheChartEditor) {
  // Eight steps a second, digits that nobody would write, and an event about a line that isn't there.
  const std::string file = "songs/dusty wings/charts/hard.json";
  const char* const chart = R"({"vantorChart": true, "strumLines": [
    {"type": 0, "characters": ["dad"], "visible": true, "notes": [{"time": 1000.0004, "id": 1, "type": 0, "sLen": 0}]},
    {"type": 1, "characters": ["bf"], "visible": true, "notes": [{"time": 1000, "id": 0, "type": 0, "sLen": 250.0003}]},
    {"type": 2, "characters": ["gf"], "visible": true, "notes": [{"time": 1125, "id": 2, "type": 0, "sLen": 0}]}],
    "events": [{"name": "Camera Movement", "time": 1000, "params": [0]},
               {"name": "Camera Movement", "time": 1500, "params": [3]}]})";
  mod.write("songs/dusty wings/meta.json", R"({"bpm": 120})");
  Ref<Charter> editor;
  // Two states of the chart are equal if these texts are. The chart is rebuilt first, so that the
  // text has what the editor shows now.
  const auto built = [&] {
    editor->buildChart();
    return Json::stringify(Chart::filterChartForSaving(PlayState::SONG, false, true)).str();
  };
  // Parsing and writing the file again removes differences that are only in its layout.
  const auto saved = [&] { return Json::stringify(Json::parse(String(mod.read(file)))).str(); };
  // A step and a lane are 40 pixels each, and 20 leads to the middle. Step 8 in lane 1, which is
  // the note at 1000 ms, lies at (60, 340) less the camera's scroll.
  const auto at = [&](double step, double lane) {
    const auto& scroll = editor->charterCamera->scroll.peek();
    return Place{lane * 40 + 20 - scroll.x, step * 40 + 20 - scroll.y};
  };
  // The checks rely on this order: those up to CLICK can be taken back, and those before BOX
  // change the chart. The names and places below are indexed by it.
  enum Gesture { NOTE, EVENT, HOLD, CLICK, SWEEP, LINE, BOX, kGestures };
  const char* const gestures[] = {"a note is dragged", "an event is dragged", "a hold is made longer", "a slow click",
                                  "notes are swept",   "a line is moved",     "notes are boxed"};
  for (int gesture = 0; gesture < kGestures; ++gesture) {
    std::string undisturbed;
    // NOTHING has to come first, since its result is what the others are compared with.
    for (int between = 0; between < kBetween; ++between) {
      SCOPED_TRACE(std::string(gestures[gesture]) + ", " + kNames[between]);
      mod.write(file, chart);
      skipCurtain();
      editor = open(make<Charter>("dusty wings", "hard"));
      // Saved before the first snapshot, so that the file and the state at the bottom of the undo
      // list agree.
      editor->_file_save();
      const std::string first = built();
      songAt(1250);
      frames(60);
      editor->strumLines->draggable = true;
      // The key below acts on these three. "first" is the chart before it and "before" the chart
      // after it, so a gesture taken back can be told from an undo too many.
      Charter::selection = {editor->notesGroup->members[0].as<UISprite>(),
                            editor->notesGroup->members[1].as<UISprite>(),
                            editor->eventsGroup->members[0].as<UISprite>()};
      press('e');
      frames(30);
      const std::string before = built();

      const double heads = editor->strumLines->at(0)->draggingSprite->y + 5, lane = at(0, -1.2).x;
      // One place for each gesture: the note goes from step 8 in lane 1 to step 11 in lane 2, the
      // slow click stays where it is, and the sweep crosses lanes 1 to 4 at step 8.
      const Place from[] = {at(8, 1), {lane, at(7.5, 0).y},  at(10, 4), at(9, 9),
                            at(8, 1), {at(0, 1.5).x, heads}, at(6, 0)};
      const Place to[] = {at(11, 2), {lane, at(10.5, 0).y}, at(12, 4), at(9, 9),
                          at(8, 4),  {at(0, 8).x, heads},   at(12, 3)};
      const int button = gesture == SWEEP ? 2 : 0;
      dragTo(from[gesture], to[gesture], button);
      letGo(button, between, {to[gesture].x + 15, to[gesture].y + 10}, [&] { editor->_file_save(); });
      const std::string after = built();
      if (between == NOTHING) undisturbed = after;
      // Boxing only selects, so it alone leaves the chart's text as it was.
      EXPECT_EQ(undisturbed != before, gesture < BOX);
      // What has happened stays, what only followed the mouse goes back.
      EXPECT_TRUE(after == (between >= WINDOW && gesture <= CLICK ? before : undisturbed));
      // The mouse passes over notes, empty places and the handle of a line with no button down; a
      // gesture that was still alive would show itself here.
      for (const Place& place : {at(8, 4), at(9, 10), at(13, 0), from[LINE]}) moveTo(place);
      EXPECT_EQ(editor->gridActionType, CharterGridActionType::NONE);
      EXPECT_FALSE(editor->strumLines->draggingObj);
      EXPECT_FALSE(editor->subState);
      EXPECT_TRUE(built() == after);
      EXPECT_EQ(Charter::isUnsaved(), saved() != after);
      // Nine are meant to reach the bottom of the list and stay there, and the nine redos its top.
      for (int i = 0; i < 9; ++i) editor->_edit_undo();
      EXPECT_TRUE(built() == first);
      EXPECT_EQ(Charter::isUnsaved(), saved() != first);
      for (int i = 0; i < 9; ++i) editor->_edit_redo();
      EXPECT_TRUE(built() == after);
      // Marks the work as saved before the next round opens another editor.
      Charter::undos->save();
    }
  }
}

// Here what has been dragged so far stays, whatever comes between: the character after letGo is
// compared with the one seen while the button was still down.
TEST_F(GesturesTest, NorInTheCharacterEditor) {
  mod.write("data/characters/hero.xml", R"(<!DOCTYPE vantor-engine-character>
<character sprite="bf"><anim name="idle" anim="idle"/><anim name="hey" anim="sing up"/></character>)");
  // The last two have the same places. Only the Shift key that is held for OFFSET tells them
  // apart.
  const Place from[] = {{900, 270}, {300, 300}, {300, 300}}, to[] = {{900, 345}, {340, 330}, {340, 330}};
  enum Gesture { ORDER, OFFSET, VIEW, kGestures };
  for (int gesture = 0; gesture < kGestures; ++gesture)
    for (int between : {NOTHING, OTHER_BUTTON, WINDOW, QUESTION}) {
      SCOPED_TRACE(std::to_string(gesture) + ", " + kNames[between]);
      const Ref<CharacterEditor> editor = open(make<CharacterEditor>("hero"));
      until([&] { return !editor->subState; });
      const String first = editor->buildCharacter();
      if (gesture == OFFSET) hold(SDLK_LSHIFT);
      dragTo(from[gesture], to[gesture], 0);
      const String shown = editor->buildCharacter();
      // Dragging the view moves the camera and not the character, so its text stays the same.
      EXPECT_EQ(shown == first, gesture == VIEW);
      const double view = editor->nextScroll->x;
      // After a lost focus or a question the mouse goes 100 pixels further down with the button
      // still held, which would show if the drag went on.
      letGo(0, between, {to[gesture].x, to[gesture].y + (between < WINDOW ? 0 : 100)}, [] {});
      release(SDLK_LSHIFT);
      EXPECT_EQ(editor->buildCharacter(), shown);
      EXPECT_EQ(editor->nextScroll->x, view);
      EXPECT_FALSE(editor->subState);
      EXPECT_EQ(editor->undos->unsaved, shown != first);
      for (int i = 0; i < 9; ++i) editor->_edit_undo();
      EXPECT_EQ(editor->buildCharacter(), first);
    }
}

TEST_F(GesturesTest, WhatIsTypedCountsForTheClickThatFollows) {
  const Ref<UIState> screen = open(make<UIState>(false));
  const auto wheel = make<editors::ui::UIColorwheel>(100, 100, 0x123456);
  int saved = 0;
  screen->add(wheel);
  screen->add(make<UIButton>(600, 100, "Save", Function([&] { saved = *wheel->curColor & 0xffffff; }), 100));
  frames(2);
  const auto type = [&](const Ref<editors::ui::UITextBox>& box, const char* text) {
    click(box->x + 5, box->y + 10);
    frame();
    // The text is set without a key press, and no Enter follows, so the box has to hand it over
    // because of the click on "Save", before the button's function reads the colour.
    box->label->text = text;
    click(650, 110);
  };
  type(wheel->colorHexTextBox, "#FF8000");
  EXPECT_EQ(saved, 0xff8000);
  // The third stepper is blue: 255 turns ff8000 into ff80ff, while red and green stay as the first
  // text set them.
  type(wheel->rgbNumSteppers[2], "255");
  EXPECT_EQ(saved, 0xff80ff);
}

}  // namespace
}  // namespace jivo
