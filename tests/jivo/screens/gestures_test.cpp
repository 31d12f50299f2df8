// What the mouse has begun in an editor, and what comes between: another window, a question, a save.
#include "flixel/group/FlxTypedGroup.h"
#include "jivo/ModScreen.h"
#include "jivo/backend/chart/Chart.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/ui/UIButton.h"
#include "jivo/editors/ui/UIWarningSubstate.h"
#include "jivo/game/PlayState.h"
#include "runtime/Json.h"

namespace jivo {
namespace {

using backend::chart::Chart;
using editors::charter::Charter;
using editors::charter::CharterGridActionType;
using editors::charter::CharterNote;
using editors::ui::UISprite;
using game::PlayState;

const std::string kFile = "songs/dusty wings/charts/hard.json";

// Eight steps a second.
const char* const kChart = R"({"vantorChart": true, "strumLines": [
  {"type": 0, "characters": ["dad"], "visible": true, "notes": [{"time": 1000, "id": 1, "type": 0, "sLen": 0}]},
  {"type": 1, "characters": ["bf"], "visible": true, "notes": [{"time": 1000, "id": 0, "type": 0, "sLen": 250}]},
  {"type": 2, "characters": ["gf"], "visible": true, "notes": [{"time": 1125, "id": 2, "type": 0, "sLen": 0}]}],
  "events": [{"name": "Camera Movement", "time": 1000, "params": [2]}]})";

class GesturesTest : public ScreenTest {
 protected:
  struct Place {
    double x, y;
  };
  void edit() {
    mod.write(kFile, kChart);
    mod.write("songs/dusty wings/meta.json", R"({"bpm": 120})");
    skipCurtain();
    editor = open(make<Charter>("dusty wings", "hard"));
    editor->_file_save();
    songAt(1250);
    frames(60);
    editor->strumLines->draggable = true;
    Charter::selection = {editor->notesGroup->members[0].as<UISprite>(), editor->notesGroup->members[1].as<UISprite>(),
                          editor->eventsGroup->members[0].as<UISprite>()};
    frames(30);
  }
  Place at(double step, double lane) const {
    const auto& scroll = editor->charterCamera->scroll.peek();
    return {lane * 40 + 20 - scroll.x, step * 40 + 20 - scroll.y};
  }
  static void moveTo(Place place) {
    stage->mouseMove(place.x, place.y);
    frames(2);
  }
  std::string built() const {
    editor->buildChart();
    return Json::stringify(Chart::filterChartForSaving(PlayState::SONG, false, true)).str();
  }
  std::string saved() const { return Json::stringify(Json::parse(String(mod.read(kFile)))).str(); }
  static void shortcut(int key) {
    hold(SDLK_LCTRL);
    press(key);
    release(SDLK_LCTRL);
    frame();
  }

  Mod mod;
  Ref<Charter> editor;
};

TEST_F(GesturesTest, WhateverComesBetweenNoneGoesOnWithoutItsButton) {
  enum Gesture { NOTE, EVENT, HOLD, BOX, SWEEP, LINE, kGestures };
  enum Between { NOTHING, WINDOW, QUESTION, SAVE, AUTOSAVE, NEXT_PRESS, kBetween };
  const char* const gestures[] = {"a note is dragged", "an event is dragged", "a hold is made longer",
                                  "notes are boxed",   "notes are swept",     "a line is moved"};
  const char* const between[] = {"nothing", "another window",    "a question",
                                 "a save",  "an automatic save", "a press in the same frame"};
  for (int gesture = 0; gesture < kGestures; ++gesture)
    for (int what = 0; what < kBetween; ++what) {
      SCOPED_TRACE(std::string(gestures[gesture]) + ", " + between[what]);
      edit();
      const std::string first = built();
      EXPECT_TRUE(first == saved()) << first << saved();
      const Place heads{at(0, 1.5).x, editor->strumlineInfoBG->y + 20};
      const Place from[] = {at(8, 1), {at(0, -1.2).x, at(7.5, 0).y}, {at(10, 4).x, at(10, 4).y}, at(6, 0), at(8, 1),
                            heads};
      const Place to[] = {at(11, 2), {at(0, -1.2).x, at(10.5, 0).y}, at(12, 4), at(12, 3),
                          at(8, 4),  {at(0, 8).x, heads.y}};
      const int button = gesture == SWEEP ? 2 : 0;
      moveTo(from[gesture]);
      stage->mouseButton(button, true);
      frames(2);
      for (const double share : {0.3, 0.7, 1.0})
        moveTo({from[gesture].x + (to[gesture].x - from[gesture].x) * share,
                from[gesture].y + (to[gesture].y - from[gesture].y) * share});
      const bool going = editor->gridActionType != CharterGridActionType::NONE || editor->strumLines->draggingObj;
      EXPECT_TRUE(going);
      switch (what) {
        case WINDOW: program->window->onFocusOut->dispatch(); break;
        case QUESTION: editors::SaveWarning::triggerWarning(); break;
        case SAVE: shortcut('s'); break;
        case AUTOSAVE: Charter::autoSaveTimer = 0; break;
      }
      frames(2);
      stage->mouseButton(button, false);
      if (what == NEXT_PRESS) stage->mouseButton(button, true);
      frames(2);
      if (what == WINDOW) program->window->onFocusIn->dispatch();
      if (what == QUESTION) top().as<editors::ui::UIWarningSubstate>()->close();
      if (what == NEXT_PRESS) stage->mouseButton(button, false);
      frames(3);
      const std::string after = built();
      for (const Place& place : {at(8, 4), at(9, 10), at(13, 0), heads}) moveTo(place);
      EXPECT_EQ(editor->gridActionType, CharterGridActionType::NONE);
      EXPECT_FALSE(editor->strumLines->draggingObj);
      EXPECT_TRUE(built() == after);
      EXPECT_EQ(Charter::isUnsaved(), saved() != after);
      while (!Charter::undos->undoList.isEmpty()) shortcut('z');
      EXPECT_TRUE(built() == first);
      EXPECT_EQ(Charter::isUnsaved(), saved() != first);
      while (!Charter::undos->redoList.isEmpty()) shortcut('y');
      EXPECT_TRUE(built() == after);
      Charter::undos->save();
    }
}

}  // namespace
}  // namespace jivo
