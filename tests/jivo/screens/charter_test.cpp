// The chart editor as a modder uses it: by mouse and keys, with a song of the game and a mod to save it in.
#include <cmath>
#include <functional>
#include <random>

#include "jivo/FileDialogs.h"
#include "jivo/ModScreen.h"
#include "jivo/backend/MusicBeatState.h"
#include "jivo/backend/chart/Chart.h"
#include "jivo/editors/SaveSubstate.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/charter/ChartFiles.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterAutoSaveUI.h"
#include "jivo/editors/charter/CharterBackdropGroup.h"
#include "jivo/editors/charter/CharterEventScreen.h"
#include "jivo/editors/charter/CharterQuantButton.h"
#include "jivo/editors/charter/CharterStrumlineButton.h"
#include "jivo/editors/charter/CharterWaveformHandler.h"
#include "jivo/editors/ui/UIButton.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/editors/ui/UIContextMenu.h"
#include "jivo/editors/ui/UIContextMenuOptionSpr.h"
#include "jivo/editors/ui/UINumericStepper.h"
#include "jivo/editors/ui/UISlider.h"
#include "jivo/editors/ui/UITopMenu.h"
#include "jivo/editors/ui/UIWarningSubstate.h"
#include "jivo/game/Note.h"
#include "jivo/game/NoteGroup.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/StrumLine.h"
#include "jivo/menus/PlaytestingWarningSubstate.h"
#include "jivo/options/Options.h"
#include "jivo/options/OptionsMenu.h"
#include "jivo/options/keybinds/KeybindsOptions.h"
#include "runtime/Json.h"

namespace jivo {
namespace {

using backend::assets::Paths;
using backend::chart::Chart;
using backend::chart::ChartData;
using editors::charter::Charter;
using editors::charter::CharterChange;
using editors::charter::CharterEvent;
using editors::charter::CharterNote;
using editors::charter::ChartFiles;
using editors::charter::Selected;
using game::PlayState;

// Fixture for the tests below. Each opens an editor with edit(), brings a stretch of the song into
// view and acts through screen positions or commands. Much of the editor's state is static
// (selection, undos, clipboard) and isn't tied to the handle kept here.
class CharterTest : public ScreenTest {
 protected:
  // Puts a new editor in place of the last one and reads the chart from its files again. Notes,
  // lines and markers fetched earlier belong to the old editor, so look them up anew after each
  // call.
  Ref<Charter> edit(const String& song = "dusty wings", const String& difficulty = "hard") {
    skipCurtain();
    editor = open(make<Charter>(song, difficulty));
    frames(3);
    return editor;
  }

  // The middle of a square, by its lane on the whole grid.
  struct Place {
    // Screen coordinates, with the camera's scroll already taken off. They go stale as soon as the
    // grid scrolls.
    double x, y;
  };
  // A square is 40 pixels wide and high. Step 225 in lane 2 has its middle at x = 2 * 40 + 20 =
  // 100 and y = 225 * 40 + 20 = 9020 on the grid, less the scroll at this moment. Lanes count on
  // across the lines, four to a line, so lane 9 is the second lane of the third line. The zoom
  // takes no part in the sum.
  Place square(double step, int lane) const {
    const auto& scroll = editor->charterCamera->scroll.peek();
    return {lane * 40 + 20 - scroll.x, step * 40 + 20 - scroll.y};
  }
  void clickAt(double step, int lane) {
    const Place at = square(step, lane);
    click(at.x, at.y);
  }
  // Moves in three stages with a frame after each, so that the editor sees a gesture under way and
  // not a jump. From x = 100 to 200 the mouse passes 130 and 170. Both ends are fixed beforehand,
  // so the grid should stand still meanwhile.
  void drag(Place from, Place to) {
    stage->mouseMove(from.x, from.y);
    frames(2);
    stage->mouseButton(0, true);
    frame();
    for (double share : {0.3, 0.7, 1.0}) {
      stage->mouseMove(from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share);
      frame();
    }
    // The drop is handled in the frames after the button goes up. Without them a test would look
    // at the chart too early.
    stage->mouseButton(0, false);
    frames(2);
  }
  // The modifier has to stay down while the key is pressed, and it is let go before the frame that
  // follows, so that later clicks and keys come without it.
  static void shortcut(int modifier, int key) {
    hold(modifier);
    press(key);
    release(modifier);
    frame();
  }
  // The chart as it would be saved.
  String built() const {
    // Writes the grid into PlayState::SONG first, as the text is made from there and not from the
    // sprites. Calling this therefore changes the shared chart, too. Two results can be compared
    // as text.
    editor->buildChart();
    return Json::stringify(Chart::filterChartForSaving(PlayState::SONG, false, true));
  }
  // Looks through all notes and gives null if none stands there. Steps may come from a conversion
  // of milliseconds, hence the small tolerance. The lane is the one on the whole grid, as in
  // square().
  Ref<CharterNote> noteAt(double step, int lane) const {
    for (const Ref<CharterNote>& note : editor->notesGroup->members.as<Ref<CharterNote>>())
      if (std::abs(note->step - step) < 1e-6 && note->fullID == lane) return note;
    return nullptr;
  }
  // A file that isn't there reads as empty text, which some tests use to show that nothing was
  // saved yet.
  std::string read(const std::string& path) const { return mod.read("songs/" + path); }
  void write(const std::string& path, const std::string& text) const { mod.write("songs/" + path, text); }
  // The program ends after so many files of a save; returns how many there would be.
  static size_t writeDrafts(editors::charter::OwnEvents events, size_t count) {
    // The drafts are made once, before the first file is written, so files already on the disk
    // don't change the later ones. A count of 0 writes nothing, and one beyond the end writes all.
    // Callers take the result as the bound of their loop.
    const auto drafts = ChartFiles::drafts(events);
    for (size_t i = 0; i < count && i < drafts.size(); ++i) files::write(drafts[i].path.view(), drafts[i].text.view());
    return drafts.size();
  }

  // Declared before the editor, so it is destroyed after the handle to it.
  Mod mod;
  Ref<Charter> editor;
};

TEST_F(CharterTest, ASongIsChartedByMouseAndKeys) {
  edit();
  editor->notesGroup->sortNotes();
  const int before = editor->notesGroup->length;
  // Step 224 after 30 seconds is 56 beats, which makes 112 beats a minute. The frames that follow
  // let the camera arrive, since square() reads the scroll when it is called.
  songAt(30000);  // step 224
  frames(60);
  clickAt(225, 2);
  ASSERT_TRUE(noteAt(225, 2));
  EXPECT_EQ(editor->notesGroup->length, before + 1);

  const Place head = square(225, 2);
  // Grabs the head a little below its middle and goes 40 pixels to the right, which is one lane.
  // The height stays the same, so the step must, too.
  drag({head.x, head.y + 5}, {head.x + 40, head.y + 5});
  ASSERT_TRUE(noteAt(225, 3)) << "dragged into the next lane";
  press('e');
  press('e');
  EXPECT_EQ(noteAt(225, 3)->susLength, 2);
  frames(30);
  // The mouse goes down by 42 pixels, just over one row of 40, so the hold grows from 2 steps to
  // 3.
  drag({square(226, 3).x, square(226, 3).y + 30}, {square(226, 3).x, square(226, 3).y + 72});
  EXPECT_EQ(noteAt(225, 3)->susLength, 3) << "held a step longer";

  // Begins on an empty square, which draws a box instead of moving a note. It spans steps 223 to
  // 229 and lanes 0 to 7, so the note just charted at step 225 in lane 3 is among those chosen.
  drag({square(223, 0).x - 10, square(223, 0).y}, {square(229, 7).x, square(229, 7).y});
  const int boxed = Charter::selection.length();
  EXPECT_GT(boxed, 2);
  shortcut(SDLK_LCTRL, 'c');
  songAt(36000);
  frames(2);
  const int step = Conductor::curStep;
  shortcut(SDLK_LCTRL, 'v');
  EXPECT_EQ(editor->notesGroup->length, before + 1 + boxed);
  // The chart to which redo, the way through the game and the saved file are all compared below.
  const String pasted = built();
  shortcut(SDLK_LCTRL, 'z');
  EXPECT_EQ(editor->notesGroup->length, before + 1);
  shortcut(SDLK_LCTRL, 'y');
  EXPECT_EQ(built(), pasted);

  // Tried out from here, and back to the same place with all that can be undone.
  editor->_view_zoomout();
  skipCurtain();
  shortcut(SDLK_LSHIFT, SDLK_RETURN);
  Ref<PlayState> game;
  // The condition also stores the state it finds, so the game is at hand as soon as the wait ends.
  ASSERT_TRUE(until([&] { return !!(game = now<PlayState>()); }));
  EXPECT_TRUE(editors::SaveWarning::showWarning);
  ASSERT_TRUE(until([&] { return !game->startingSong; }));
  frames(5);
  // The song runs on while the frames pass, so the place is only near the one it was started from.
  EXPECT_NEAR(FlxG::sound->music->time, 36000, 1000);
  skipCurtain();
  press('7');
  // The handle has to be replaced, as the editor that comes back is another object than the one
  // that was left.
  ASSERT_TRUE(until([&] { return !!(editor = now<Charter>()); }));
  frames(5);
  EXPECT_EQ(Conductor::curStep, step);
  // One step of zooming out, taken before the trial, has survived it.
  EXPECT_EQ(editor->zoom, -0.25);
  EXPECT_EQ(built(), pasted);
  // Six changes were made: the note placed, moved, lengthened twice by key and once by mouse, and
  // the paste. Five steps back leave just the first, so the new note is still there and the count
  // is before + 1.
  for (int i = 0; i < 5; ++i) shortcut(SDLK_LCTRL, 'z');
  EXPECT_EQ(editor->notesGroup->length, before + 1);
  for (int i = 0; i < 5; ++i) shortcut(SDLK_LCTRL, 'y');
  EXPECT_EQ(built(), pasted);

  EXPECT_TRUE(Charter::undos->unsaved);
  shortcut(SDLK_LCTRL, 's');
  EXPECT_FALSE(Charter::undos->unsaved);
  const ChartData saved = Json::parse(String(read("dusty wings/charts/hard.json"))).to<ChartData>();
  ASSERT_TRUE(saved);
  // Opens the chart again from the file just written, which shows that the save held all of it and
  // not merely that it could be parsed.
  edit();
  EXPECT_EQ(built(), pasted);
  EXPECT_EQ(editor->notesGroup->length, before + 1 + boxed);
}

// The same but for the last digits of numbers that went from milliseconds to steps and back.
bool same(const Value& a, const Value& b) {
  // Numbers may differ by less than 1e-5. Lists and records are entered below, so this margin
  // holds at any depth, while texts and other values have to be equal.
  if (a.isNumber() && b.isNumber()) return std::abs(a.toFloat() - b.toFloat()) < 1e-5;
  if (const auto list = a.to<Array<Value>>()) {
    // A list compared with something else than a list ends here, as does one of another length, so
    // the loop may index both.
    const auto other = b.to<Array<Value>>();
    if (!other || other.length() != list.length()) return false;
    for (int i = 0; i < list.length(); ++i)
      if (!same(list[i], other[i])) return false;
    return true;
  }
  if (const Record record = a.to<Record>()) {
    const Record other = b.to<Record>();
    // The counts are compared first, since the loop asks for the fields of one side and wouldn't
    // notice more of them in the other. The order of the fields doesn't matter.
    if (!other || other.fields().length() != record.fields().length()) return false;
    for (const String& field : record.fields())
      if (!same(record[field], other[field])) return false;
    return true;
  }
  return a == b;
}

TEST_F(CharterTest, AnyNumberOfEditsUndoneAndRedoneGivesTheSameChart) {
  edit();
  editor->noteTypes.push("one");
  // The length of the undo list serves as the index into the states below. If old entries were
  // dropped at a lower limit, the numbers would no longer fit.
  options::Options::maxUndos = 10000;
  // A fixed seed gives the same edits on each run, so a failure can be repeated. An added or
  // removed call of pick changes all that comes after it.
  std::mt19937 random(7);
  // Gives 0 to count - 1. A count of 0 is raised to 1, which avoids a division by zero and gives
  // index 0, so whoever picks from an empty list has to expect null there.
  const auto pick = [&](int count) { return static_cast<int>(random() % static_cast<unsigned>(std::max(count, 1))); };
  const auto state = [&] { return Json::parse(built()); };
  // The time is left at 0, as the marker's step says where the event stands.
  const auto event = [](const char* name, const Array<Value>& params) {
    return backend::chart::ChartEvent(Record{{"name", name}, {"time", 0}, {"params", params}});
  };
  // What the dialogs and the mouse do, each as one change.
  const std::function<void()> edits[] = {
      [&] { clickAt(editor->gridBackdrops->conductorSprY / 40 + pick(8), pick(4 * editor->strumLines->length)); },
      [&] { editor->_edit_delete(); },
      [&] { editor->_edit_cut(); },
      [&] { editor->_edit_copy(), editor->_edit_paste(); },
      [&] { editor->_edit_paste(); },
      [&] { editor->changeNoteSustain(pick(2) ? 1.5 : -1); },
      [&] { editor->changeNoteType(pick(3)); },
      [&] {
        // One to six rows below the playhead, so the place is in view.
        const double step = editor->gridBackdrops->conductorSprY / 40 + 1 + pick(6);
        const Place from = square(step, pick(4 * editor->strumLines->length));
        if (!noteAt(step, pick(4))) clickAt(step, pick(4));
        // Starts in the first lane and goes up to three rows up or down, from -120 to 119 pixels,
        // and across to the lane chosen above.
        drag({square(step, 0).x, from.y}, {from.x, from.y + pick(240) - 120});
      },
      [&] {  // what is selected goes elsewhere, onto others and beyond the sides, too
        // With nothing selected the index is 0 and the result null. An event marker fails the
        // cast. In both cases this edit does nothing, and the loop below sees that no change was
        // added.
        const Ref<CharterNote> note = Charter::selection[pick(Charter::selection.length())].as<CharterNote>();
        if (!note) return;
        editor->setquant(editor->quants[pick(editor->quants.length())]);
        // The mouse can reach only what is in view, so the song goes to the note first and the
        // camera gets time to follow.
        songAt(editor->tempo.timeAt(note->step));
        frames(40);
        drag(square(note->step, note->fullID),
             square(note->step + pick(9) - 4, pick(4 * editor->strumLines->length + 1)));
      },
      [&] {
        // All of these land on steps 0 to 7 with 90 to 188 beats a minute. So near the start they
        // shift the time of nearly everything after them, and several soon meet on one step.
        auto marker =
            make<CharterEvent>(pick(8), Array<backend::chart::ChartEvent>{event("BPM Change", {90 + pick(99)})});
        editor->createSelection({marker});
      },
      [&] {
        auto marker = editor->eventsGroup->members.as<Ref<CharterEvent>>()[pick(editor->eventsGroup->length)];
        if (!marker) return;
        // The marker gets another list next, and the undo entry needs the old one as it was. The
        // entry is added by hand, as this takes the place of the dialog that would do it.
        const auto before = marker->events.copy();
        marker->events = pick(4) ? Array<backend::chart::ChartEvent>{event("Camera Movement", {pick(4)})}
                                 : Array<backend::chart::ChartEvent>::make();
        Charter::undos->addToUndo(CharterChange::CEditEvent(marker, before, marker->events.copy()));
        // The events replaced here may have held a change of tempo, so the tempo has to be read
        // again.
        editor->updateBPMEvents();
      },
      [&] {
        // Two lines are kept at least, and the next edit adds one only below four. So there are
        // always lanes to click on, and the grid stays narrow enough for the mouse.
        if (editor->strumLines->length > 2) editor->deleteStrumline(pick(editor->strumLines->length));
      },
      [&] {
        if (editor->strumLines->length < 4)
          editor->createStrumline(
              editor->strumLines->length,
              Record{{"characters", Array<String>{"bf"}},
                     {"type", 1},
                     {"notes", Array<Record>{{{"time", 1234.5}, {"id", 2}, {"type", 0}, {"sLen", 99}}}}});
      },
      [&] {
        const int from = pick(editor->strumLines->length), to = pick(editor->strumLines->length);
        // A line that stays where it is would add an entry that changes nothing.
        if (from == to) return;
        editor->strumLines->orderStrumline(editor->strumLines->at(from), to);
        // Ordering the lines doesn't add to the history by itself here, so the entry follows. It
        // names where the line stands now, where it came from and where it went.
        Charter::undos->addToUndo(CharterChange::COrderStrumLine(to, from, to));
      },
      [&] {
        // Keeps the old list without copying it. That is enough because the next line puts another
        // list in its place and doesn't change this one.
        const auto before = editor->noteTypes;
        editor->noteTypes = pick(2) ? Array<String>{"a", "b"} : Array<String>::make();
        editor->changeNoteType({}, false);
        Charter::undos->addToUndo(CharterChange::CEditNoteTypes(before, editor->noteTypes));
      }};

  // states[n] is the chart after n changes, and states[0] the one just opened. A null marks a
  // state that was passed through but not recorded.
  std::vector<Value> states{state()};  // after as many changes
  const auto changes = [] { return Charter::undos->undoList.length(); };
  // A failed ASSERT leaves just this lambda, not the test. The loop below asks HasFatalFailure for
  // that reason.
  const auto compare = [&](const char* way) {
    ASSERT_LT(changes(), static_cast<int>(states.size()));
    if (states[changes()].isNull()) return;
    ASSERT_TRUE(same(state(), states[changes()])) << way << " to " << changes() << " changes";
  };
  for (int i = 0; i < 300 && !HasFatalFailure(); ++i) {
    // Going back and forth keeps the recorded states, as those beyond the present one are needed
    // for redoing. At most seven steps back are followed by at most five forwards.
    if (pick(6) == 0) {  // some steps back, and perhaps a few forwards again
      for (int back = pick(8); back > 0 && changes() > 0; --back) {
        editor->_edit_undo();
        frame();
        compare("back");
      }
      for (int forth = pick(6); forth > 0 && !Charter::undos->redoList.isEmpty(); --forth) {
        editor->_edit_redo();
        frame();
        compare("forth");
      }
      continue;
    }
    if (pick(5) == 0) songAt(pick(80000));
    if (pick(3) == 0) {
      Charter::selection = Selected::make();
      // Up to five notes and perhaps the first marker. The same note can be drawn twice, so the
      // list goes through the editor's own __fixSelection before any command sees it.
      for (int n = pick(6); n > 0 && editor->notesGroup->length; --n)
        Charter::selection.push(
            editor->notesGroup->members[pick(editor->notesGroup->length)].as<editors::ui::UISprite>());
      if (editor->eventsGroup->length)
        Charter::selection.push(editor->eventsGroup->members[0].as<editors::ui::UISprite>());
      Charter::selection = editor->__fixSelection(Charter::selection);
    }
    const int before = changes();
    edits[pick(static_cast<int>(std::size(edits)))]();
    frames(2);
    if (changes() == before) continue;
    // A new change ends what could be redone, so its states go first. Say before is 4 and seven
    // states are known: this keeps 0 to 4. If the command made two changes, the next resize adds a
    // null as number 5 and the push puts the present chart at 6. After one change it adds nothing
    // and the chart becomes number 5.
    states.resize(before + 1);
    states.resize(changes());  // some make two changes: what lies between them isn't compared
    states.push_back(state());
  }
}

// A click on a menu is a gesture of the mouse, too, which mustn't keep the command from changing the chart.
TEST_F(CharterTest, EveryRowOfTheMenusDoesWhatItsCommandDoes) {
  using options::Options;
  const FileDialogs dialogs;
  dialogs.answer("");
  // Switches that rows of the menus turn over. They are static, so begin() clears them and
  // outcome() lists them.
  const std::initializer_list<bool*> settings{&Options::charterShowSections, &Options::charterShowBeats,
                                              &Options::charterLowDetailWaveforms, &Options::charterMetronomeEnabled,
                                              &Options::charterEnablePlaytestScripts};
  const std::string music = files::readText("assets/sounds/gameOverEnd.ogg").value_or("");
  // Each command finds something to do.
  const auto begin = [&] {
    // The same start each time, whatever the last command wrote, asked or switched. Otherwise the
    // run by command and the run by mouse couldn't be compared.
    std::filesystem::remove_all(mod.folder + "songs");
    std::filesystem::remove(dialogs.folder + "/asked");
    write("short/song/Inst.ogg", music);
    write("short/meta.json", R"({"bpm": 100, "needsVoices": false, "difficulties": ["hard"]})");
    // At 100 beats a minute a step lasts 150 ms, so the notes stand on steps 0, 10 and 17 and the
    // event on step 4. The second measure begins at step 16, so a command for one measure differs
    // from one for all.
    write("short/charts/hard.json", R"({"vantorChart": true, "noteTypes": ["own"], "strumLines": [
      {"type": 1, "characters": ["bf"], "notes": [{"time": 0, "id": 1, "type": 1, "sLen": 0},
       {"time": 1500, "id": 2, "type": 0, "sLen": 0}, {"time": 2550, "id": 2, "type": 0, "sLen": 0}]}],
      "events": [{"name": "Own", "time": 600, "params": []}]})");
    for (bool* setting : settings) *setting = false;
    PlayState::opponentMode = Charter::startHere = false;
    editors::Rescue::save = nullptr;  // of the chart before
    edit("short");
    editor->_note_selectall();
    editor->_edit_copy();
    // Two changes and one undo leave something both to undo and to redo, and the copy before them
    // has filled the clipboard.
    editor->changeNoteSustain(2);
    editor->changeNoteSustain(1);
    editor->_edit_undo();
    // One note of three is selected, so selecting all and selecting none both make a difference.
    // Snap, speed and zoom are moved off their defaults below for the same reason.
    Charter::selection = {noteAt(0, 1)};
    editor->quant = 10;
    editor->playBackSlider->value = 1.5;
    editor->_view_zoomin();
    // Step 11 at 150 ms a step, just after the second note, so the commands that move the song
    // have room on both sides.
    songAt(1650);
    frames(2);
  };
  // Puts all that a command may change into one text: the state or dialog on top, questions for
  // files, the chart, the place, the selection, the history, the settings and the files.
  const auto outcome = [&] {
    // A save shows a substate while it works. The files are read after it has gone.
    wait([] { return !top().as<editors::SaveSubstate>(); });
    const bool playing = FlxG::sound->music->playing;
    // A running song stands elsewhere in each run. Brought back to the start, it adds no chance
    // difference to the playtest info, which is read right after.
    if (playing) songAt(0);
    editor->__updatePlaytestInfo();
    std::string all = top()->getClass()->name().str() + "\n" + dialogs.asked();
    for (const Value& value : std::initializer_list<Value>{
             built(), Json::stringify(Charter::playtestInfo), playing, FlxG::sound->music->volume.get(),
             Charter::selection.length(), Charter::clipboard.length(), Charter::undos->undoList.length(),
             Charter::undos->redoList.length(), Charter::undos->unsaved.get(), PlayState::opponentMode,
             Charter::startHere})
      all += value.toString().str() + "\n";
    for (const bool* setting : settings) all += *setting ? "on " : "off ";
    for (const char* file : {"charts/hard.json", "meta.json", "events.json"}) all += read(std::string("short/") + file);
    return all;
  };

  begin();
  const std::string before = outcome();
  // Collects the rows whose command left the outcome as it was. The last check names those for
  // which that is expected, so a new row that finds nothing to do shows up there.
  std::string idle;
  for (int menu = 0; menu < editor->topMenu.length(); ++menu)
    for (int place = 0, row = 0; place < editor->topMenu[menu].childs().length(); ++place) {
      // Asks the present editor each time, as begin() opens a new one and an option kept from
      // before would belong to the old.
      const auto option = [&] { return editor->topMenu[menu].childs()[place]; };
      if (!option()) continue;
      begin();
      const String label = option().label();
      if (const Function command = option().onSelect()) command(option());
      frames(2);
      const std::string wanted = outcome();
      if (wanted == before) idle += label.str() + ", ";

      begin();
      const auto word = editor->topMenuSpr->members[menu].as<editors::ui::UISprite>();
      click(word->x + 10, word->y + 10);
      frames(3);
      ASSERT_TRUE(editor->curContextMenu) << label;
      const auto shown = editor->curContextMenu->contextMenuOptions[row++];
      click(shown->x + 10, shown->y + 5);
      frames(2);
      // The click went through the menu and the command ran directly, both from the same start, so
      // any difference comes from the way it was called.
      EXPECT_EQ(outcome(), wanted) << label;
    }
  EXPECT_EQ(idle, "New, Visual metronome, ");
}

// Each event that is pasted onto another one changes both, and all events are read for the tempo.
TEST_F(CharterTest, TheTempoIsReadOnceForAllEventsThatArePasted) {
  // Counts the readings of the tempo through the virtual method and still does the work, as the
  // comparisons below need the right times.
  struct Counting : Charter {
    void updateBPMEvents() override {
      ++count;
      Charter::updateBPMEvents();
    }
    int count = 0;
  };
  write("plain/charts/hard.json",
        R"({"vantorChart": true, "strumLines": [{"type": 1, "characters": ["bf"], "notes": []}], "events": []})");
  skipCurtain();
  // edit() would open a plain Charter, so its steps are repeated here with the counting one.
  const auto counting = open(make<Counting>("plain", "hard"));
  editor = counting;
  frames(3);
  const auto events = [](const char* name) {
    return Array<backend::chart::ChartEvent>{Record{{"name", name}, {"time", 0}, {"params", Array<Value>{90}}}};
  };
  auto markers = Selected::make();
  for (int i = 0; i < 20; ++i) markers.push(make<CharterEvent>(i, events("Own")));
  editor->createSelection(markers);
  frames(2);
  // A copy, since the selection changes with each paste and undo while the markers are still
  // needed for the checks.
  Charter::selection = markers.copy();
  editor->_edit_copy();
  // The originals get another event after the copy was made. Were they the same as those copied,
  // the paste would find them there already and change nothing.
  for (const auto& marker : markers.as<Ref<CharterEvent>>()) marker->events = events("BPM Change");
  editor->updateBPMEvents();

  const auto after = [&](void (Charter::*command)(const Value&)) {
    counting->count = 0;
    (*editor.*command)({});
    // Reading once for each marker would make at least 20.
    EXPECT_LE(counting->count, 2);  // the pasted events come first, then they join the others
    frames(2);
    return built();
  };
  // The declarations run from left to right, so the chart is taken before the paste and again
  // after it.
  const String apart = built(), together = after(&Charter::_edit_paste);
  EXPECT_EQ(markers[7].as<CharterEvent>()->events.length(), 2);
  EXPECT_EQ(Charter::selection.length(), 20);
  EXPECT_EQ(after(&Charter::_edit_undo), apart);
  EXPECT_EQ(after(&Charter::_edit_redo), together);
}

// The grid runs on while the button goes down and up.
TEST_F(CharterTest, AClickInARunningSongMeansWhatItBeganOn) {
  edit();
  songAt(30000);
  frames(60);
  press(SDLK_SPACE);
  // Presses and releases at one place on the screen while the grid passes beneath it. Returns the
  // row that was under the mouse when the button went down, which is the one that has to get the
  // note.
  const auto clickSlowly = [&](double step, int lane) {
    // A reference, so each condition below reads the scroll as it is in that frame.
    const double& scroll = editor->charterCamera->scroll.peek().y;
    const double place = step * 40 + 20 - scroll;
    stage->mouseMove(square(step, lane).x, place);
    EXPECT_TRUE(wait([&] { return scroll + place >= step * 40 + 60; }));  // two frames at least, then the next row
    // With step 228 the mouse starts at 9140 on the grid and presses at about 9180, and 9180 / 40
    // = 229.5 gives row 229. Before the release the grid moves 45 pixels more, which is over a
    // row, so the button goes up over another row.
    const double pressed = std::floor((scroll + place) / 40), before = scroll;
    stage->mouseButton(0, true);
    EXPECT_TRUE(wait([&] { return scroll > before + 45; }));
    stage->mouseButton(0, false);
    frames(2);
    return pressed;
  };
  const int before = editor->notesGroup->length;
  const double placed = clickSlowly(228, 9);
  const Ref<CharterNote> note = noteAt(placed, 9);
  ASSERT_TRUE(note);
  EXPECT_EQ(editor->notesGroup->length, before + 1);
  EXPECT_EQ(Charter::selection.length(), 1);
  press(SDLK_SPACE);
}

// Two look like one, and the player misses the other.
TEST_F(CharterTest, NoNoteIsPutOnAnother) {
  edit();
  songAt(30000);  // step 224
  frames(60);
  const auto count = [&] { return editor->notesGroup->length.get(); };
  const int before = count();
  // A snap of 4 makes rows of four steps, so a click at 227 lands on 224. The second click finds
  // that note and selects it instead of adding one.
  editor->setquant(4);
  clickAt(227, 9);
  clickAt(227, 9);
  EXPECT_EQ(count(), before + 1);
  const Ref<CharterNote> note = noteAt(224, 9);
  ASSERT_TRUE(note);
  ASSERT_EQ(Charter::selection.length(), 1);
  EXPECT_EQ(Charter::selection[0].get(), note.get());

  editor->setquant(16);
  clickAt(226, 9);
  Charter::selection = {note, noteAt(226, 9)};
  shortcut(SDLK_LCTRL, 'c');
  noteAt(226, 9)->updatePos(227, 1);
  editor->notesGroup->sortNotes();
  shortcut(SDLK_LCTRL, 'v');
  // The song stands at step 224, so the two notes go to 224 and 226. The first place is taken and
  // the second is free, which adds one note to the two, and that one is selected.
  EXPECT_EQ(count(), before + 3) << "one of the two was there";
  ASSERT_EQ(Charter::selection.length(), 1);
  EXPECT_EQ(Charter::selection[0].get(), noteAt(226, 9).get());

  // Dropped on another it takes that one's place, and gives it back.
  const String apart = built();
  // The note that is hit goes, so the count falls by one. A single undo has to bring it back and
  // move the other away.
  drag(square(226, 9), square(227, 9));
  EXPECT_EQ(count(), before + 2);
  const String together = built();
  shortcut(SDLK_LCTRL, 'z');
  EXPECT_EQ(built(), apart);
  shortcut(SDLK_LCTRL, 'y');
  EXPECT_EQ(built(), together);

  // Nor do those that are dragged come together, where the snap is coarse.
  editor->setquant(16);
  clickAt(225, 8);
  clickAt(226, 8);
  Charter::selection = {noteAt(225, 8), noteAt(226, 8)};
  editor->setquant(4);
  frames(2);
  const String fine = built();
  const int two = count();
  // Four rows up from 225 and 226 would be 221 and 222. With rows of four steps both fall on 220,
  // and one of them has to stay.
  drag(square(226, 8), square(222, 8));
  EXPECT_EQ(editor->notesGroup->notesAt(220, 2, 0).size(), 1u);
  EXPECT_EQ(count(), two - 1);
  shortcut(SDLK_LCTRL, 'z');
  EXPECT_EQ(built(), fine);
  editor->setquant(16);

  // At the grid's side a chord stays one.
  clickAt(225, 10);
  clickAt(225, 11);
  Charter::selection = {noteAt(225, 10), noteAt(225, 11)};
  frames(2);
  // Lane 11 is the last, so its note can't go further. If the notes were held back one by one,
  // that of lane 10 would end on top of it.
  drag(square(225, 10), square(225, 11));
  EXPECT_TRUE(noteAt(225, 10));
  EXPECT_TRUE(noteAt(225, 11));
}

// They join, as they do when the chart is opened again, and one undo takes them apart.
TEST_F(CharterTest, EventsOfOneMomentStandInOneMarker) {
  edit();
  songAt(30000);  // step 224
  frames(60);
  const auto marker = [](double step, const char* name) {
    return make<CharterEvent>(step, Array<backend::chart::ChartEvent>{Record{{"name", name}, {"time", 0}}});
  };
  const Ref<CharterEvent> tempo = marker(226, "BPM Change"), own = marker(222, "Own");
  editor->createSelection({tempo, own});
  const auto markers = [&] { return editor->eventsGroup->length.get(); };
  const int before = markers();
  frames(30);
  const String apart = built();
  // Expects the two markers as one, then goes back, forth and back again. It ends with the markers
  // apart and one change to redo, which the next case and the last check build on.
  const auto joined = [&](const char* how) {
    SCOPED_TRACE(how);
    frames(2);
    const String together = built();
    EXPECT_EQ(tempo->events.length(), 2);
    EXPECT_EQ(tempo->step, 226);
    // The marker that stood there stays and takes in the event of the other, so references to it
    // remain good.
    EXPECT_EQ(Charter::selection[0].get(), tempo.get());
    editor->_edit_undo();
    frames(2);
    EXPECT_EQ(markers(), before);
    EXPECT_EQ(built(), apart);
    editor->_edit_redo();
    frames(2);
    EXPECT_EQ(built(), together);
    editor->_edit_undo();
    frames(2);
  };

  Charter::selection = {own};
  editor->_edit_copy();
  // The event is copied from step 222 and pasted where the song stands, on the step of the tempo
  // marker.
  songAt(editor->tempo.timeAt(226));
  editor->_edit_paste();
  const int changes = Charter::undos->undoList.length();
  // The same event again at the same moment. It isn't doubled, and no entry is added to the
  // history.
  editor->_edit_paste();
  EXPECT_EQ(Charter::undos->undoList.length(), changes) << "it is there";
  Charter::selection = {tempo};
  joined("pasted");

  Charter::selection = {own};
  frames(60);
  // To the left of the lanes, where the markers are, and at the upper edge of row 222, as an event
  // stands on the line and not in the middle of a square. 160 pixels down are four rows, which
  // leads to step 226.
  const Place from{square(0, 0).x - 50, square(222, 0).y - 20};
  drag(from, {from.x, from.y + 160});
  EXPECT_EQ(markers(), before - 1);
  joined("dropped");

  // Straight across nothing changes.
  Charter::selection = {own};
  frames(2);
  drag(from, {from.x + 60, from.y});
  EXPECT_EQ(built(), apart);
  // joined() left a change to redo. An entry for this drag, even one without effect, would have
  // thrown it away.
  EXPECT_FALSE(Charter::undos->redoList.isEmpty());
}

TEST_F(CharterTest, StraightAcrossNothingChangesItsTime) {
  edit();
  songAt(30000);
  frames(60);
  for (int step = 224; step < 229; ++step) clickAt(step, 9);
  // Clicking leaves just the last note selected, so all five are chosen here.
  Charter::selection = Selected::make();
  for (int step = 224; step < 229; ++step) Charter::selection.push(noteAt(step, 9));
  // Rows are now 4/3 of a step high, and most of these notes stand beside them. The drag goes one
  // lane across and 9 pixels down, less than a row, so none of them may be drawn to the new rows.
  editor->setquant(12);
  frames(2);
  const Place from = square(225, 9);
  drag(from, {from.x + 40, from.y + 9});
  for (int step = 224; step < 229; ++step) EXPECT_TRUE(noteAt(step, 10)) << step;
  editor->setquant(16);
  // With rows of one step, the drag of one row takes the whole selection along, and the last note
  // goes from 228 to 229.
  drag(square(225, 10), square(226, 10));
  EXPECT_TRUE(noteAt(229, 10)) << "down it goes from row to row";
}

// Their times are rounded in the file, and the clock stands a hair behind the row.
TEST_F(CharterTest, ATrialBeginsWithTheNoteUnderThePlayhead) {
  edit("gust");
  const auto notes = editor->notesGroup->members.as<Ref<CharterNote>>();
  std::vector<double> times;
  // Goes on by measures until at least one note stands at the playhead. The check inside ends the
  // search shortly before the end of the song.
  while (times.empty()) {
    press('d');
    frames(2);
    ASSERT_LT(Conductor::curStep, editor->__endStep - 16);
    for (const Ref<CharterNote>& note : notes) {
      if (std::abs(note->step - Conductor::curStepFloat) > 0.001) continue;
      EXPECT_FALSE(note->__passed) << "its sound is still to come";
      // Takes the notes of a whole chord, so the trial has to begin with all of them.
      times.push_back(note->note.time());
    }
  }
  skipCurtain();
  shortcut(SDLK_LSHIFT, SDLK_RETURN);
  Ref<PlayState> game;
  ASSERT_TRUE(until([&] { return !!(game = now<PlayState>()); }));
  size_t found = 0;
  for (const Ref<game::StrumLine>& line : game->strumLines->members.as<Ref<game::StrumLine>>())
    for (const Ref<game::Note>& note : line->notes->members.as<Ref<game::Note>>())
      found += note && !note->isSustainNote && note->strumTime == times[0];
  EXPECT_EQ(found, times.size());
}

TEST_F(CharterTest, TheWheelStopsOnBeatsAndEventsGoAnywhereBesideTheGrid) {
  edit();
  for (int beat = 1; beat <= 40; ++beat) {
    turnWheel(-1);
    frames(2);
    ASSERT_EQ(Conductor::curStep, 4 * beat) << "where the next paste would go";
  }
  frames(30);
  const Place between = square(162, 0);  // two rows, with the button at one of them
  click(between.x - 60, between.y);
  frames(2);
  EXPECT_TRUE(editor->subState.as<editors::charter::CharterEventScreen>());
}

TEST_F(CharterTest, TheWheelStaysOnTheBeatWhereTheTempoChanges) {
  edit("gust");
  // The first entry is the tempo at the start, so this is where it changes for the first time.
  const double change = editor->tempo.tempos()[1].step;
  songAt(editor->tempo.timeAt(change - 12));
  // Six beats lead from 12 steps before the change to 12 after it, and six lead back. Both ways
  // cross it.
  for (int beats : {1, 1, 1, 1, 1, 1, -1, -1, -1, -1, -1, -1}) {
    turnWheel(-beats);
    frames(2);
    // Gives the distance to the nearest beat with its sign. A clock at 15.9999 counts as 0.0001
    // short of 16 and not as almost a beat too late.
    ASSERT_NEAR(std::remainder(Conductor::curStepFloat, 4), 0, 1e-3);
  }
  EXPECT_EQ(Conductor::curStep, change - 12);
  press('d');
  // The key moves by a measure of 16 steps, from 12 before the change to 4 after it.
  EXPECT_EQ(Conductor::curStep, change + 4);
  press('a');
  EXPECT_EQ(Conductor::curStep, change - 12);
}

// As players set it whose headphones are late.
TEST_F(CharterTest, RowsStayRowsWhateverTheSongOffset) {
  for (const int offset : {400, -400}) {
    options::Options::songOffset = offset;
    edit("gust");
    EXPECT_EQ(Conductor::songPosition, 0);
    press('d');
    frames(2);
    EXPECT_NEAR(Conductor::curStepFloat, 16, 0.001);
    press(SDLK_END);
    EXPECT_NEAR(Conductor::songPosition, FlxG::sound->music->length, 1);
    press(SDLK_HOME);
    EXPECT_EQ(Conductor::songPosition, 0);
    press(SDLK_SPACE);
    EXPECT_TRUE(FlxG::sound->music->playing);
    EXPECT_LT(FlxG::sound->music->time, 400) << "what stands there is heard, too";
    press(SDLK_SPACE);
    EXPECT_FALSE(FlxG::sound->music->playing);
  }
  // The option is static and outlives the editor, so it is put back for whatever runs next.
  options::Options::songOffset = 0;
}

// Their times are rounded in the file.
TEST_F(CharterTest, NotesStandOnTheirRows) {
  edit();
  int onBeats = 0;
  for (const Ref<CharterNote>& note : editor->notesGroup->members.as<Ref<CharterNote>>()) {
    for (const double steps : {note->step, note->susLength}) {
      const double apart = std::abs(steps - std::round(steps));  // some swing
      // Either exactly on a row or clearly beside it. A remainder such as 0.003 would be left over
      // from the rounded times.
      EXPECT_TRUE(apart == 0 || apart > 0.01) << steps;
    }
    onBeats += note->step >= 64 && note->step < 80;
  }
  // The measure from step 64 to 79. One millisecond more makes sure that the playhead is inside it
  // and not a hair before.
  songAt(editor->tempo.timeAt(64) + 1);
  editor->_note_selectmeasure();
  EXPECT_GT(onBeats, 0);
  EXPECT_EQ(Charter::selection.length(), onBeats);
}

TEST_F(CharterTest, AScriptMayEmptyTheSnaps) {
  edit();
  editor->quants.clear();
  frames(2);
  press('x');
  // With nothing to choose from, the key falls back to 16. Below, the list is filled again and the
  // other key goes from 16 down to 8.
  EXPECT_EQ(editor->quant, 16);
  editor->quants = {8, 16};
  press('z');
  EXPECT_EQ(editor->quant, 8);

  // One that isn't in the list stands between its first and one of its last.
  edit();
  editor->setquant(10);
  frames(2);
  std::string shown;
  for (const auto& button : editor->quantButtons)
    if (button->visible) shown += Value(button->quant).toString().str() + " ";
  EXPECT_EQ(shown, "64 4 ");
}

// Lines come back with what was chosen for them.
TEST_F(CharterTest, WhatIsSeenAndHeardOfALineComesBackWithIt) {
  edit("gust");
  const int lines = editor->strumLines->length;
  auto head = editor->strumLines->at(1);
  head->selectedWaveform = 1;
  head->hitsounds = false;
  head->vocals->volume = 0;
  editor->deleteStrumline(1);
  editor->_edit_undo();
  ASSERT_EQ(editor->strumLines->length, lines);
  // Looked up again, as the line that comes back needn't be the object that was deleted.
  head = editor->strumLines->at(1);
  EXPECT_EQ(head->selectedWaveform, 1);
  EXPECT_TRUE(head->waveformShader);
  EXPECT_FALSE(head->hitsounds);
  EXPECT_EQ(head->vocals->volume, 0);
  // The arrow of a note depends on its lane, so this shows that the notes of the line got their
  // looks back, too.
  EXPECT_EQ(editor->notesGroup->members[5].as<CharterNote>()->animation->frameIndex,
            editor->notesGroup->members[5].as<CharterNote>()->id % 4);

  // Moved and tried out, too.
  const auto wave = [&](int line) {
    return Charter::waveformHandler->waveformList[editor->strumLines->at(line)->selectedWaveform];
  };
  editor->strumLines->at(0)->selectedWaveform = Charter::waveformHandler->waveformList.length() - 1;
  const String first = wave(0), second = wave(1);
  ASSERT_NE(first, second);
  editor->strumLines->orderStrumline(editor->strumLines->at(0), 1);
  const auto muted = [&] { return editor->topMenu[4].childs()[4].icon(); };
  editor->_song_mutevoices(editor->topMenu[4].childs()[4]);
  EXPECT_EQ(muted(), 1);
  skipCurtain();
  press(SDLK_RETURN);
  ASSERT_TRUE(until([] { return !!now<PlayState>(); }));
  skipCurtain();
  FlxG::switchState(Charter::makeResumedEditor());
  ASSERT_TRUE(until([&] { return !!(editor = now<Charter>()); }));
  frames(5);
  // The lines were swapped before the trial, so each name is now expected at the other place.
  EXPECT_EQ(wave(0), second);
  EXPECT_EQ(wave(1), first);
  EXPECT_EQ(muted(), 1);
  EXPECT_EQ(editor->vocals->volume, 0);
}

// Nor when a hand trembles on a hold that was clicked.
TEST_F(CharterTest, WhatChangesNothingLeavesWhatCanBeRedone) {
  edit();
  songAt(30000);
  frames(60);
  clickAt(225, 9);
  press('e');
  press('e');
  frames(60);
  press('e');
  // Takes back the third step of length, so the hold is 2 long and one change waits to be redone.
  // Any new entry would remove it.
  shortcut(SDLK_LCTRL, 'z');
  Charter::selection = {noteAt(225, 9)};
  frames(60);
  const Place end = square(227, 9);
  // Two pixels at the end of the hold are far from a row of 40, so the length stays 2.
  drag(end, {end.x, end.y + 2});
  EXPECT_EQ(Charter::undos->redoList.length(), 1);
  Charter::selection = {noteAt(225, 9)};
  press('0');
  EXPECT_EQ(Charter::undos->redoList.length(), 1) << "it is of that type";
  shortcut(SDLK_LCTRL, 'y');
  EXPECT_EQ(noteAt(225, 9)->susLength, 3);
}

// They are the game's own, and somebody may paint them anew meanwhile.
TEST_F(CharterTest, FacesAreLetGoWithTheEditor) {
  edit();
  const auto faces = [] {
    // Adds up the users of all cached graphics from the folder of icons. The graphics may stay in
    // the cache, but nobody may hold them once the editor is gone.
    int uses = 0;
    for (const auto& [key, graphic] : FlxG::bitmap->_cache)
      if (key.indexOf("images/icons/") >= 0) uses += graphic->useCount;
    return uses;
  };
  EXPECT_GT(faces(), 0);
  open(make<flixel::FlxState>());
  EXPECT_EQ(faces(), 0);
}

// Lines have to be added then, and the first button is the one for it.
TEST_F(CharterTest, AnEmptyChartHasItsButtonsSideBySide) {
  write("new/charts/hard.json", R"({"vantorChart": true, "strumLines": [], "events": []})");
  edit("new");
  frames(30);
  EXPECT_EQ(editor->strumlineAddButton->x - editor->strumlineLockButton->x, 160);
  EXPECT_FALSE(editor->subState);
  click(640 + 80, 70);
  frames(2);
  EXPECT_TRUE(editor->subState);
  EXPECT_FALSE(editor->strumLines->draggable);
}

TEST_F(CharterTest, AnyNumberOfEventsFitsIntoOneMoment) {
  constexpr int kCount = 20000;
  std::string events;
  for (int i = 0; i < kCount; ++i)
    events += std::string(i ? "," : "") + R"({"name": "Camera Movement", "time": 1000, "params": [)" +
              std::to_string(i % 2) + "]}";
  write("many/charts/hard.json", R"({"vantorChart": true, "strumLines": [{"characters": ["dad"], "notes": []},
    {"characters": ["bf"], "notes": []}], "events": [)" +
                                     events + "]}");
  edit("many");
  const Ref<CharterEvent> marker = editor->eventsGroup->members[0].as<CharterEvent>();
  ASSERT_EQ(marker->icons.length(), kCount);
  // The parameters alternate between 0 and 1, so even places look alike and neighbours differ.
  // Place 19998 is even, as is 0.
  EXPECT_EQ(marker->icons[0], marker->icons[kCount - 2]) << "they share one sprite for each look";
  EXPECT_NE(marker->icons[0], marker->icons[1]);
  const auto dialog = make<editors::charter::CharterEventScreen>(marker->step, marker);
  editor->openSubState(dialog);
  frames(2);
  // The dialog makes buttons for a part of the events only. Saving has to write back all 20000
  // even so.
  EXPECT_LT(dialog->eventsList->buttons->members.length(), 1000);
  dialog->saveButton->callback();
  EXPECT_EQ(marker->events.length(), kCount);
}

TEST_F(CharterTest, TheClickThatClosesAMenuDoesNothingElse) {
  edit();
  frames(30);
  const Place lane = square(8, 0);
  editor->openContextMenu({{{"label", "A menu"}}}, {}, 900, 300);
  frames(3);
  click(lane.x - 60, lane.y);
  frames(3);
  EXPECT_FALSE(editor->subState);
  click(lane.x - 60, lane.y);
  frames(3);
  EXPECT_TRUE(editor->subState.as<editors::charter::CharterEventScreen>());
}

// The second click lands on the grid behind.
TEST_F(CharterTest, ADoubleClickOnWhatClosesPutsNoNoteBehindIt) {
  edit();
  songAt(30000);
  frames(60);
  const int before = editor->notesGroup->length;
  const auto added = [&] { return editor->notesGroup->length - before; };
  using Buttons = Array<editors::ui::WarningButtonDef>;
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"a row", [&] { editor->openContextMenu({{{"label", "A row"}}}, {}, 600, 430); }},
      {"a row that opens a dialog",
       [&] {
         const Function dialog([&] { editor->chart_edit_data(); });
         editor->openContextMenu({{{"label", "A row"}, {"onSelect", dialog}}}, {}, 600, 430);
       }},
      {"a button", [&] {
         editor->openSubState(make<editors::ui::UIWarningSubstate>("Title", "Text", Buttons{{{"label", "Close"}}}));
       }}};
  for (const auto& [what, open] : cases) {
    open();
    frames(30);
    ASSERT_TRUE(editor->subState) << what;
    // Kept apart, because the row of the second case puts a dialog in its place and the check asks
    // about what was closed.
    const auto opened = editor->subState;
    click(640, 443);
    // At once and a pixel or two away, so it counts as the second half of a double click. What was
    // on top has closed by then, and the grid lies under the mouse.
    click(642, 444);
    EXPECT_TRUE(opened->destroyed) << what;
    EXPECT_EQ(added(), 0) << what;
    if (editor->subState) editor->subState->close();
    frames(30);
  }
  click(640, 443);
  EXPECT_EQ(added(), 1) << "later it is meant for the grid";
  click(640, 483);
  EXPECT_EQ(added(), 2);
  // Another part of the song, so these clicks don't meet the two notes just placed.
  songAt(20000);
  cases[2].second();
  frames(60);
  // The first click closes the dialog, the second belongs to it, and the third places a note. That
  // takes the count from 2 to 3.
  for (int i = 0; i < 3; ++i) click(640, 443);
  EXPECT_EQ(added(), 3) << "the third click is no double click";
}

// As a pen does it.
TEST_F(CharterTest, AClickMayComeWithTheMouse) {
  edit();
  songAt(30000);
  frames(60);
  stage->mouseMove(5, 5);
  frames(2);
  const Place place = square(225, 2);
  stage->mouseMove(place.x, place.y);
  // No frame passes between the move and the press, unlike in drag(). The editor has to go by the
  // new place and not by what was under the mouse in the last frame.
  stage->mouseButton(0, true);
  frame();
  stage->mouseButton(0, false);
  frames(2);
  EXPECT_TRUE(noteAt(225, 2));
}

TEST_F(CharterTest, TheKeyThatEndsTypingIsNoShortcut) {
  edit();
  const Ref<editors::ui::UINumericStepper> speed = editor->playBackSlider->valueStepper;
  click(speed->x + speed->bWidth / 2, speed->y + 10);
  ASSERT_TRUE(speed->focused);
  speed->label->text = "1.5";
  // The field gets the key through the window and ends typing. The press right after it is what
  // the editor itself would see, with the field no longer in the way.
  program->window->onKeyDown->dispatch(SDLK_RETURN, 0);
  press(SDLK_RETURN);  // elsewhere it starts a playtest
  EXPECT_FALSE(speed->focused);
  EXPECT_EQ(editor->playBackSlider->value, 1.5);
  frames(10);
  EXPECT_EQ(now<Charter>(), editor);
}

// With a tempo that changes, six steps a beat, notes beside the grid, fields of scripts, shared events and words of its
// own about the song.
TEST_F(CharterTest, SavingKeepsWhatTheFilesHeld) {
  write("odd/charts/hard.json", R"({"vantorChart": true, "stage": "s", "scrollSpeed": 1.5, "mod": {"a": 1},
    "meta": {"bpm": 128.456, "stepsPerBeat": 6}, "noteTypes": ["x"], "strumLines": [
    {"type": 1, "characters": ["bf"], "strumPos": [0, 50], "own": true, "visible": true, "notes": [
      {"time": 1000.1, "id": 1, "type": 1, "sLen": 333.3, "extra": "kept"}, {"time": 7777.7, "id": 6, "type": 0, "sLen": 0}]},
    {"type": 0, "visible": true, "characters": ["dad"], "notes": [{"time": 4100, "id": 3, "type": 0, "sLen": 2500}]}], "events": [
    {"name": "BPM Change", "time": 4000, "params": [200]}, {"name": "Own", "time": 5000, "params": [1, "b"]}]})");
  write("odd/events.json", R"({"events":[{"name":"Shared","time":6000,"params":[]}]})");
  write("odd/meta.json", R"({"name":"odd","bpm":90,"customValues":{"k":"v"}})");
  // Parsed and written again, so spaces and line breaks of the text above make no difference.
  const auto file = [&] { return Json::stringify(Json::parse(String(read("odd/charts/hard.json")))); };
  const String chartFile = file();
  const std::string events = read("odd/events.json"), meta = read("odd/meta.json");
  // One round might hide a rounding error. Three would let it add up, as each begins with the file
  // that the last one wrote.
  for (int round = 0; round < 3; ++round) {
    edit("odd");
    shortcut(SDLK_LCTRL, 's');
    EXPECT_EQ(file(), chartFile);
    EXPECT_EQ(read("odd/events.json"), events);
    EXPECT_EQ(read("odd/meta.json"), meta);
  }

  // The other difficulties keep their tempo.
  Record song = Record(PlayState::SONG.meta()).copy();
  song.set("displayName", "Odd");
  ChartData(PlayState::SONG).set("meta", song);
  editor->_file_meta_save();
  const Record written = Json::parse(String(read("odd/meta.json"))).to<Record>();
  EXPECT_EQ(written["displayName"], "Odd"_s);
  // The shared file keeps its own tempo of 90. The 128.456 belongs to this difficulty and stays in
  // its chart.
  EXPECT_EQ(written["bpm"], 90);
  EXPECT_FALSE(written.has("stepsPerBeat"));
  EXPECT_EQ(file(), chartFile);

  // All difficulties shall share the events, and the program ends after any of the files. Each event is there once, and
  // the next save brings it to its place.
  for (size_t written = 0, count = 1; written <= count; ++written) {
    SCOPED_TRACE(written);
    edit("odd");
    count = writeDrafts(editors::charter::OwnEvents::SHARED, written);
    EXPECT_EQ(count, 3u);
    edit("odd");
    // Two events of the chart and the shared one. Four or five would mean that some are read from
    // both files, and fewer that some were lost between them.
    EXPECT_EQ(editor->eventsGroup->length, 3);
    editor->_file_save();
    edit("odd");
    EXPECT_EQ(editor->eventsGroup->length, 3);
    EXPECT_EQ(file().indexOf("sharedEvents"), -1);
    write("odd/events.json", events);
    write("odd/charts/hard.json", chartFile.str());
  }
  edit("odd");

  // From here on all difficulties share the events.
  editor->_file_events_save();
  EXPECT_EQ(file().indexOf("BPM Change"), -1);
  const String before = built();
  edit("odd");
  EXPECT_EQ(editor->eventsGroup->length, 3);
  EXPECT_EQ(built(), before);
}

TEST_F(CharterTest, ANewTempoIsSavedWithTheNotesThatItMoved) {
  // In whole thousandths of a step, so tiny differences from converting times don't count. A note
  // at 2.3333 gives 2333.
  const auto steps = [&] {
    std::vector<int> all;
    for (const Ref<CharterNote>& note : editor->notesGroup->members.as<Ref<CharterNote>>())
      all.push_back(static_cast<int>(std::lround(note->step * 1000)));
    return all;
  };
  // Doubles the tempo without saving and returns where the notes stand then. The record is copied,
  // so the chart's own isn't changed until the new one is set.
  const auto editFaster = [&] {
    edit();
    Record song = Record(PlayState::SONG.meta()).copy();
    song.set("bpm", editor->tempo.tempos()[0].bpm * 2);
    ChartData(PlayState::SONG).set("meta", song);
    editor->updateBPMEvents();
    return steps();
  };
  // Either command alone has to write both the tempo and the notes. With one of the two missing,
  // the notes would stand elsewhere after opening.
  for (const auto save : {&Charter::_file_save, &Charter::_file_meta_save}) {
    const std::vector<int> before = editFaster();
    (editor.get()->*save)({});
    EXPECT_FALSE(Charter::isUnsaved());
    edit();
    EXPECT_EQ(steps(), before);
  }

  // The program ends after any of the files.
  for (size_t written = 1, count = 1; written <= count; ++written) {
    const std::vector<int> before = editFaster();
    // Brings the notes of the grid into the chart first, so that the drafts hold them at their new
    // places.
    editor->buildChart();
    count = writeDrafts(editors::charter::OwnEvents::KEPT, written);
    EXPECT_EQ(count, 3u);
    edit();
    EXPECT_EQ(steps(), before) << written;
  }
}

TEST_F(CharterTest, ADragThatEndsOtherwiseChangesNothing) {
  edit();
  songAt(30000);
  frames(60);
  clickAt(225, 2);
  const Ref<CharterNote> note = noteAt(225, 2);
  ASSERT_TRUE(note);
  // No row is at 225.3, so any snapping shows in the chart as a change. The note is moved
  // directly, which adds nothing to the history.
  note->updatePos(225.3, 2);  // beside the grid's rows
  const String before = built();
  const int changes = Charter::undos->undoList.length();
  const Place head = square(225.3, 2);
  // Takes the note off its line and leaves the button down. Each case then ends the drag in its
  // own way.
  const auto hold = [&] {
    stage->mouseMove(head.x, head.y);
    frames(2);
    stage->mouseButton(0, true);
    frame();
    for (const double across : {20, 50}) {
      stage->mouseMove(head.x + across, head.y + across);
      frame();
    }
    EXPECT_FALSE(note->snappedToStrumline);
  };
  const auto drop = [&] {
    stage->mouseButton(0, false);
    frames(2);
  };

  hold();
  stage->mouseMove(head.x, head.y);
  frame();
  drop();
  EXPECT_EQ(built(), before) << "back where it was";
  EXPECT_EQ(Charter::undos->undoList.length(), changes);

  hold();
  // The shortcut has no effect while a note is held, so the selection is still that one note.
  shortcut(SDLK_LCTRL, 'a');
  EXPECT_EQ(Charter::selection.length(), 1);
  press(SDLK_DELETE);
  drop();
  EXPECT_FALSE(note->exists);
  // Deleting counts as one change, and letting go of the button afterwards adds none for the note
  // that is gone.
  EXPECT_EQ(Charter::undos->undoList.length(), changes + 1);
  shortcut(SDLK_LCTRL, 'z');
  EXPECT_EQ(built(), before);
  // Lane 2 begins at 2 * 40 = 80. The sprite must not stay where the mouse had carried it.
  EXPECT_EQ(note->x, 80) << "shown where it belongs";
  EXPECT_EQ(note->y, 225.3 * 40);
}

TEST_F(CharterTest, EverySongOfTheGameStaysAsItIs) {
  for (const String& song : Paths::getFolderDirectories("songs"))
    for (const String& difficulty : Chart::loadChartMeta(song).difficulties()) {
      const ChartData file = Chart::parse(song, difficulty.toLowerCase());
      // Writes the value out where a file leaves it to the default, so that it doesn't count as a
      // difference from the saved chart.
      for (backend::chart::ChartStrumLine line : file.strumLines()) line.set("visible", line.visible());
      // Turned into text and back before the editor opens, so nothing that it does to the chart
      // can reach this copy.
      const Value before = Json::parse(Json::stringify(Chart::filterChartForSaving(file, false, true)));
      edit(song, difficulty);
      editor->_file_save();
      const ChartData saved = Chart::filterChartForSaving(Chart::parse(song, difficulty.toLowerCase()), false, true);
      EXPECT_TRUE(same(Json::parse(Json::stringify(saved)), before)) << song << ", " << difficulty;
    }
}

TEST_F(CharterTest, WhatCannotBeSavedStaysUnsaved) {
  unsetenv("DISPLAY");  // a message box would wait for somebody
  edit();
  editor->notesGroup->sortNotes();
  const auto change = [&] { editor->_note_selectall(), editor->changeNoteSustain(1); };
  change();
  // No folder of that name can be made while the file is there, so each write below it fails.
  files::write(mod.folder + "songs", "a file where a folder belongs");
  editor->_file_save();
  EXPECT_TRUE(Charter::undos->unsaved);
  frames(3);
  EXPECT_TRUE(editor->subState) << "it says so";

  std::filesystem::remove(mod.folder + "songs");
  edit();
  change();
  files::write(mod.mods + "mod.zip", "");  // which would hide what is saved beside it
  editor->_file_save();
  EXPECT_TRUE(Charter::undos->unsaved);
  std::filesystem::remove(mod.mods + "mod.zip");
  Charter::undos->save();  // else the next chart begins with where it was kept

  // A script may not know the difficulty.
  edit("dusty wings", nullptr);
  EXPECT_EQ(Charter::__diff, "normal"_s);
  EXPECT_GT(editor->notesGroup->length, 0);
  EXPECT_FALSE(editor->subState);

  // Half a chart is on the grid when it fails.
  edit("dusty wings", "hard");
  const std::string whole = read("dusty wings/charts/hard.json");
  ChartFiles::isFullyLoaded = false;
  editor->_file_save();
  EXPECT_EQ(read("dusty wings/charts/hard.json"), whole);

  const std::string damaged = R"({"vantorChart": true, "strumLines": [)";
  write("broken/charts/hard.json", damaged);
  edit("broken");
  frames(3);
  EXPECT_TRUE(editor->subState);
  editor->_file_save();
  // The automatic save is due at once. It has to leave the damaged file alone just as the command
  // above does.
  Charter::autoSaveTimer = 0;
  frames(3);
  EXPECT_EQ(read("broken/charts/hard.json"), damaged);

  // Others may be able to mend these, too.
  write("half/charts/hard.json", R"({"vantorChart": true, "events": [{"name": "Own", "time": 5000, "params": []}]})");
  for (const char* name : {"half/events.json", "half/meta.json"}) write(name, damaged);
  edit("half");
  editor->_file_events_save();
  editor->_file_meta_save();
  for (const char* name : {"half/events.json", "half/meta.json"}) EXPECT_EQ(read(name), damaged) << name;
}

TEST_F(CharterTest, AChartOnTrialIsGuardedWhereverThePlayerGoes) {
  edit();
  clickAt(1, 0);
  // Sends what the window sends when somebody closes it, and tells whether it would really close.
  // A guard cancels the event and asks first.
  const auto closes = [] {
    program->window->onClose->dispatch();
    frames(2);
    return !program->window->onClose->canceled;
  };
  // The question takes one of two forms, depending on where it appears.
  const auto asked = [] {
    return top().as<menus::PlaytestingWarningSubstate>() || top().as<editors::ui::UIWarningSubstate>();
  };
  press(SDLK_RETURN);
  EXPECT_FALSE(closes());
  ASSERT_TRUE(until(asked)) << "behind both curtains";
  Ref<PlayState> game = now<PlayState>();
  ASSERT_TRUE(game);
  // Compared exactly after 60 frames, so the song may not move at all while the question is open.
  const double time = Conductor::songPosition;
  frames(60);
  EXPECT_EQ(Conductor::songPosition, time) << "it stands still";
  press(SDLK_RETURN);  // Cancel
  frames(3);
  EXPECT_FALSE(game->subState);
  EXPECT_FALSE(game->paused);

  game->allowAltPause = false;
  game->pauseGame();
  frames(2);
  const Ref<flixel::FlxSubState> pause = game->subState;
  auto keys = make<options::keybinds::KeybindsOptions>();
  pause->openSubState(keys);
  frames(2);
  EXPECT_FALSE(closes());
  // The question opens on the innermost of the nested screens. On an outer one it would lie behind
  // the others.
  EXPECT_TRUE(keys->subState);
  press(SDLK_RETURN);
  frames(3);
  // The same key press that answers the question must not also reach the screen beneath and close
  // it.
  EXPECT_EQ(pause->subState.get(), keys.get()) << "with the key that was chosen there";

  // Tells the options where they were opened from, so that leaving them leads back to the game.
  options::TreeMenu::lastState = classOf<PlayState>();
  FlxG::switchState(make<options::OptionsMenu>());
  ASSERT_TRUE(until([] { return now<options::OptionsMenu>() && !now<options::OptionsMenu>()->subState; }));
  EXPECT_FALSE(closes());
  ASSERT_TRUE(asked());
  now<options::OptionsMenu>()->subState->close();
  now<options::OptionsMenu>()->exit();
  ASSERT_TRUE(until([] { return now<PlayState>() && !now<PlayState>()->subState; }));
  EXPECT_FALSE(closes());
  EXPECT_TRUE(asked());
}

TEST_F(CharterTest, OnlyWhatWasSavedCountsAsSaved) {
  edit();
  clickAt(1, 0);
  const auto says = [&](const char* word) {
    return editor->autoSaveNotif->autosavingText->text.get().view().find(word) != std::string::npos;
  };
  Charter::autoSaveTimer = 0.2;
  frames(3);
  EXPECT_TRUE(says("Autosaving in"));
  editor->openContextMenu(editor->topMenu[0].childs());  // the question takes its place before it opens
  editors::SaveWarning::triggerWarning();
  // The frames last longer than the 0.2 seconds left, so the countdown would have run out if the
  // question didn't hold it.
  frames(60);
  EXPECT_FALSE(editor->curContextMenu);
  EXPECT_TRUE(says("Autosaving in"));
  EXPECT_EQ(read("dusty wings/charts/hard.json"), "");
  editor->subState->close();
  frames(20);
  // The countdown goes on after the question has closed. The message may appear only together with
  // the file, which was still missing above.
  EXPECT_TRUE(says("Saved chart"));
  EXPECT_NE(read("dusty wings/charts/hard.json"), "");
}

}  // namespace
}  // namespace jivo
