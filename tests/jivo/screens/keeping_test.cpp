// No work is lost: what the editors write, and when.
#include "jivo/FileDialogs.h"
#include "jivo/ModScreen.h"
#include "jivo/backend/MusicBeatState.h"
#include "jivo/backend/chart/Chart.h"
#include "jivo/backend/scripting/DummyScript.h"
#include "jivo/backend/scripting/events/CancellableEvent.h"
#include "jivo/backend/system/Main.h"
#include "jivo/backend/system/Notice.h"
#include "jivo/editors/Rescue.h"
#include "jivo/editors/SaveAsset.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/UndoList.h"
#include "jivo/editors/character/CharacterEditor.h"
#include "jivo/editors/charter/ChartDataScreen.h"
#include "jivo/editors/charter/ChartFiles.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterSelection.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/editors/ui/UIAutoCompleteTextBox.h"
#include "jivo/editors/ui/UIWarningSubstate.h"
#include "jivo/game/PlayState.h"
#include "jivo/options/Options.h"
#include "runtime/Json.h"

namespace jivo {
namespace {

using backend::assets::ModsFolder;
using backend::assets::Paths;
using editors::Rescue;
using editors::SaveWarning;
using editors::character::CharacterEditor;
using editors::charter::Charter;
using editors::charter::ChartFiles;
using editors::charter::OwnEvents;
using game::PlayState;

// Changes charts and characters in the editors, then saves, leaves, plays or ends, and compares
// the files in a mod's folder with what should be there. The fixture writes a song into the mod;
// edit opens it, change makes unsaved work, wait lets the automatic save come, answer and finish
// deal with questions and dialogs, and held and copies read back what was written. The undo list,
// the options, the loaded song and the save's timer are static and outlive an editor, so tests
// mark work as saved and reset options before they go on.
const char* const kChart = R"({"vantorChart": true, "strumLines": [
  {"type": 0, "characters": ["dad"], "notes": [{"time": 1000, "id": 0, "type": 0, "sLen": 0}]},
  {"type": 1, "characters": ["bf"], "notes": [{"time": 2000, "id": 1, "type": 0, "sLen": 0}]}], "events": []})";
// It has no notes, so held gives 0 for it, and any text that differs from it shows that it was
// overwritten.
const char* const kOthers = R"({"vantorChart": true, "strumLines": [], "events": [], "by": "another program"})";
const char* const kEvents = R"({"events":[{"name":"Shared","time":6000,"params":[]}]})";
const std::string kFile = "songs/tune/charts/hard.json";

class KeepingTest : public ScreenTest {
 protected:
  // GoogleTest makes a new fixture for each test, so every test begins with these two files;
  // within a test, cases have to write them again.
  KeepingTest() {
    mod.write(kFile, kChart);
    mod.write("songs/tune/meta.json", R"({"bpm": 120, "displayName": "Tune"})");
  }
  static Ref<Charter> edit(const String& song = "tune", const String& difficulty = "hard") {
    skipCurtain();
    Ref<Charter> editor = open(make<Charter>(song, difficulty));
    frames(3);
    return editor;
  }
  // Switches the state directly, as a script could, past the editor's own way out and its
  // question.
  static void go(const Ref<flixel::FlxState>& state) {
    skipCurtain();
    FlxG::switchState(state);
    frames(4);
  }
  // Needs an open chart editor. The notes of kChart have length 0, so any length above that in a
  // file shows that this change has reached it.
  static void change() {
    const Ref<Charter> editor = now<Charter>();
    editor->_note_selectall();
    editor->changeNoteSustain(1);
  }
  // The song gets a changed copy of its metadata, so whoever holds the old record still sees the
  // old values. No undo step is made, so the change has to be noticed in another way.
  static void describe(const String& field, const Value& value) {
    Record song = Record(PlayState::SONG.meta()).copy();
    song.set(field, value);
    Record(PlayState::SONG).set("meta", song);
  }
  static void rename(const String& name) { describe("displayName", name); }
  static void wait() {
    // A hundredth of a second is less than a frame at 60 a second, so the save is due almost at
    // once, and the other frames leave it time.
    Charter::autoSaveTimer = 0.01;
    frames(5);
  }
  // The question that is open.
  static void answer(const std::string& label) {
    frames(2);
    const Ref<editors::ui::UIWarningSubstate> question = top().as<editors::ui::UIWarningSubstate>();
    // A failed ASSERT leaves only this helper; the test itself goes on.
    ASSERT_TRUE(question) << "nobody asks for " << label;
    for (const editors::ui::WarningButtonDef& button : question->buttons)
      if (button.label() == String(label)) {
        skipCurtain();
        // The button may have no function. If it has one, it runs before the question closes, as
        // the curtain that it may start was skipped above.
        if (Function act = button.onClick()) act(question);
        question->close();
        frames(4);
        return;
      }
    // A wrong label must fail here, or the test would go on with the question still open.
    ADD_FAILURE() << "no button " << label;
  }
  // What lies over the editor, such as a file dialog that answers at once.
  static void finish() {
    frames(3);
    // The class is named because the fixture's own wait hides this one. A question that is left
    // open is fine: answer deals with it.
    EXPECT_TRUE(
        ScreenTest::wait([] { return !now<Charter>()->subState || top().as<editors::ui::UIWarningSubstate>(); }));
  }
  static Record parsed(const std::string& text) { return Json::parse(String(text)).to<Record>(); }
  // How long the notes are held, of a chart in the mod; -1 where there is none.
  double held(const std::string& path) const {
    const std::string text = mod.read(path);
    // So "more than 0" proves two things at once: the file is there, and it has the change.
    if (text.empty()) return -1;
    double length = 0;
    for (const auto& line : editors::charter::ChartData(parsed(text)).strumLines())
      for (const auto& note : line.notes()) length += note.sLen();
    return length;
  }
  // The paths begin at the mod's folder, so they can be given to mod.read and held as they are.
  std::vector<std::string> copies(const std::string& folder = "songs/tune/autosaves") const {
    std::vector<std::string> paths;
    for (const std::string& name : files::list(mod.folder + folder)) paths.push_back(folder + "/" + name);
    return paths;
  }

  Mod mod;
};

TEST_F(KeepingTest, TheAutomaticSaveWritesUnsavedWorkIntoItsOwnFile) {
  struct Case {
    const char* what;
    // The first four say what is done to the chart and the options, the last two what is expected:
    // whether the chart's own file is written, and how many copies there are.
    bool changed, foreign, elsewhere, apart;  // by the player, by another program; "Save As...", "Autosaves Folder"
    bool saved;
    int copies;
  };
  for (const Case& c : {Case{"looked at", false, false, false, false, false, 0},
                        Case{"looked at, written by another program", false, true, false, false, false, 0},
                        Case{"changed", true, false, false, false, true, 0},
                        Case{"changed by both", true, true, false, false, false, 1},
                        Case{"the original is to stay", true, false, true, false, false, 1},
                        Case{"the player wants a folder", true, false, false, true, false, 1}}) {
    SCOPED_TRACE(c.what);
    // The case before may have written the file or left copies, so both start afresh.
    mod.write(kFile, kChart);
    std::filesystem::remove_all(mod.folder + "songs/tune/autosaves");
    edit();
    options::Options::charterAutoSavesSeperateFolder = c.apart;
    if (c.elsewhere) {
      // Once the work has gone to another file, the song's own one is kept from being overwritten,
      // and a save that has nothing to write doesn't lift that.
      ChartFiles::onSavedAs("/tmp/elsewhere.json", true);
      now<Charter>()->_file_save();  // with nothing to write
      EXPECT_TRUE(ChartFiles::isOverwriteBlocked());
    }
    if (c.changed) change();
    if (c.foreign) mod.write(kFile, kOthers);
    // Read after the other program has written, so that overwriting its text counts as a change,
    // too.
    const std::string before = mod.read(kFile);
    // Three automatic saves with no change between them: work that can't go into its own file is
    // copied by the first, and the others find that copy sufficient.
    for (int i = 0; i < 3; ++i) wait();
    EXPECT_EQ(mod.read(kFile) != before, c.saved);
    EXPECT_EQ(copies().size(), c.copies) << "one is enough";
    // A copy doesn't count as saving; the work remains unsaved until its own file has it.
    EXPECT_EQ(Charter::isUnsaved(), c.changed && !c.saved);
    // The option is static and would apply to the next case.
    options::Options::charterAutoSavesSeperateFolder = false;
    if (c.changed) Charter::undos->save();
  }

  // Only the game has this song. It is merely looked at, so the mod must not get a file of it.
  edit("dusty wings");
  wait();
  EXPECT_EQ(mod.read("songs/dusty wings/charts/hard.json"), "") << "it would hide the game's";

  edit();
  // The displayed name belongs into meta.json and not into the chart, and the automatic save has
  // to write it there.
  rename("Another");
  wait();
  EXPECT_EQ(parsed(mod.read("songs/tune/meta.json"))["displayName"], "Another"_s);
  EXPECT_FALSE(Charter::isUnsaved());

  change();
  rename("A third");
  // The chart's file is as the editor left it, but meta.json isn't. The automatic save writes the
  // first and leaves the second, so some work remains until the player agrees.
  mod.write("songs/tune/meta.json", "{}");
  wait();
  EXPECT_TRUE(Charter::isUnsaved());
  now<Charter>()->_file_meta_save();
  answer("Overwrite");
  EXPECT_FALSE(Charter::isUnsaved()) << "the chart was saved before";
}

TEST_F(KeepingTest, WhatAnotherProgramWroteIsLostOnlyIfThePlayerSaysSo) {
  edit();
  change();
  mod.write(kFile, kOthers);
  now<Charter>()->_file_save();
  answer("Cancel");
  EXPECT_EQ(mod.read(kFile), kOthers);
  EXPECT_TRUE(Charter::isUnsaved());
  now<Charter>()->_file_save();
  answer("Overwrite");
  EXPECT_GT(held(kFile), 0);
  EXPECT_FALSE(Charter::isUnsaved());

  const std::string elsewhere = "elsewhere/charts/hard.json";  // written by a script
  now<Charter>()->saveTo(mod.folder + "elsewhere");
  // The first saveTo has made this file, so the second one finds a foreign text in it and has to
  // ask, as it does for the song's own file.
  mod.write(elsewhere, kOthers);
  // Set back to the unchanged chart, to show afterwards that saving elsewhere doesn't touch it.
  mod.write(kFile, kChart);
  now<Charter>()->saveTo(mod.folder + "elsewhere");
  answer("Overwrite");
  EXPECT_GT(held(elsewhere), 0);
  EXPECT_EQ(mod.read(kFile), kChart);

  for (const bool trial : {false, true}) {
    SCOPED_TRACE(trial ? "out of a trial" : "out of the editor");
    edit();
    change();
    mod.write(kFile, kOthers);
    if (trial) {
      skipCurtain();
      now<Charter>()->_chart_playtest();
      ASSERT_TRUE(until([] { return !!now<PlayState>(); }));
      skipCurtain();
      // During a trial there is no editor to ask in. The game has to return to it first, and only
      // then does the question come.
      SaveWarning::saveAndLeave(false);
      ASSERT_TRUE(until([] { return !!now<Charter>(); }));
    } else {
      SaveWarning::saveAndLeave(false);
    }
    EXPECT_EQ(mod.read(kFile), kOthers);
    answer("Overwrite");
    EXPECT_GT(held(kFile), 0);
    // The answer doesn't only save: the way out that was begun before the question goes on.
    EXPECT_TRUE(until([] { return !!now<editors::charter::CharterSelection>(); })) << "he was about to leave";
  }

  // The events that all difficulties share: neither file changes, or the chart would tell of them.
  const std::string others = R"({"events":[{"name":"Shared","time":6000,"params":[]},{"name":"Other","time":7000}]})";
  // A save by hand asks, and the automatic one, which can't, makes a copy. Both must leave the two
  // files alone.
  for (const bool automatic : {false, true}) {
    mod.write(kFile, kChart);
    mod.write("songs/tune/events.json", kEvents);
    const Ref<Charter> editor = edit();
    // The deleted event stands in events.json, so this change can only be saved by writing that
    // file.
    editor->deleteSelection(editors::charter::Selected{editor->eventsGroup->members[0].as<editors::ui::UISprite>()});
    mod.write("songs/tune/events.json", others);
    if (automatic) {
      wait();
      EXPECT_EQ(copies().size(), 1);
    } else {
      editor->_file_save();
      answer("Cancel");
    }
    EXPECT_EQ(mod.read(kFile), kChart);
    EXPECT_EQ(mod.read("songs/tune/events.json"), others);
    // Even with the copy in the chart's place, the editor shows both events of the other program's
    // events.json: the deletion was meant for an older one.
    if (automatic) mod.write(kFile, mod.read(copies()[0]));
    Charter::undos->save();
    edit();
    EXPECT_EQ(now<Charter>()->eventsGroup->length, 2);
  }
  std::filesystem::remove(mod.folder + "songs/tune/events.json");

  // Where theirs can't be written, the chart's isn't, either.
  mod.write(kFile, kChart);
  edit();
  change();
  // A folder with the file's name makes writing fail.
  std::filesystem::create_directory(mod.folder + "songs/tune/events.json");
  now<Charter>()->_file_events_save();
  answer("Ok");
  EXPECT_EQ(mod.read(kFile), kChart);
  EXPECT_TRUE(Charter::isUnsaved());
  // Undoing the change brings back the state of the files, so the failed save hasn't moved the
  // mark for what is saved.
  now<Charter>()->_edit_undo();
  EXPECT_FALSE(Charter::isUnsaved());
  std::filesystem::remove(mod.folder + "songs/tune/events.json");

  // The same for a new tempo, where the song's own file can't be written. A damaged one may be worth mending.
  const std::string tune = "songs/tune/meta.json", meta = mod.read(tune);
  for (const bool damaged : {false, true}) {
    SCOPED_TRACE(damaged ? "damaged" : "a folder in its place");
    mod.write(kFile, kChart);
    // This is broken JSON that could still be mended by hand, so it is overwritten only if the
    // player agrees. The folder below can't be overwritten at all, and he is only told.
    if (damaged) mod.write(tune, "{");
    edit();
    change();
    // Notes are timed by the tempo, so the chart and meta.json have to be written together or not
    // at all.
    describe("bpm", 90);
    if (!damaged) {
      // The editor has already read the file, and only then does the folder take its place.
      std::filesystem::remove(mod.folder + tune);
      std::filesystem::create_directory(mod.folder + tune);
    }
    now<Charter>()->_file_save();
    answer(damaged ? "Cancel" : "Ok");
    EXPECT_EQ(mod.read(kFile), kChart);
    EXPECT_TRUE(Charter::isUnsaved());
    if (damaged) {
      now<Charter>()->_file_save();
      answer("Overwrite");
      EXPECT_FALSE(Charter::isUnsaved());
      EXPECT_EQ(parsed(mod.read(tune))["bpm"], Value(90));
    }
    std::filesystem::remove(mod.folder + tune);
    mod.write(tune, meta);
  }

  // Nothing is lost where the file is gone; where the whole song is, a second one would have no music.
  edit();
  change();
  // No foreign text can be lost here, so the save writes the file again without a question.
  std::filesystem::remove(mod.folder + kFile);
  now<Charter>()->_file_save();
  EXPECT_GT(held(kFile), 0);
  change();
  mod.write(kFile, kOthers);
  wait();  // the automatic save finds that, too
  std::filesystem::rename(mod.folder + "songs/tune", mod.folder + "songs/renamed");
  // Files are looked up in a cache, which doesn't know of changes made with std::filesystem.
  files::invalidateCache();
  now<Charter>()->_file_save();
  answer("Ok");
  EXPECT_TRUE(Charter::isUnsaved());
  // Writing only the chart would have made a new folder beside the renamed one.
  EXPECT_FALSE(std::filesystem::exists(mod.folder + "songs/tune"));
}

TEST_F(KeepingTest, EventsAreSavedWhereSomeFileHasThem) {
  // The last empty list in kChart is that of its events, so replacing it gives the chart one event
  // of its own.
  const std::string withEvents = std::string(kChart).replace(std::string(kChart).rfind("[]"), 2,
                                                             R"([{"name": "Own", "time": 5000, "params": []}])");
  mod.write("songs/tune/events.json", kEvents);
  for (const bool own : {false, true}) {
    mod.write(kFile, own ? withEvents : kChart);
    edit();
    now<Charter>()->_file_save_no_events();
    // The event of events.json is still in that file, so nothing is missing. The chart's own event
    // is in no file any more after this save.
    EXPECT_EQ(Charter::isUnsaved(), own) << "whatever it was before";
    change();
    now<Charter>()->_file_save_no_events();
    EXPECT_GT(held(kFile), 0);
    EXPECT_EQ(Charter::isUnsaved(), own);
    wait();
    EXPECT_EQ(copies().size(), own) << "an automatic save brings them back elsewhere";
    // The file is now newer than the copy made before, so an old copy no longer suffices, and the
    // next automatic save makes a second one.
    now<Charter>()->_file_save_no_events();
    wait();
    EXPECT_EQ(copies().size(), 2 * own) << "nobody is told of a copy that is older than the file";
    const auto count = [](const String& text) { return parsed(text.str()).get<Array<Value>>("events").length(); };
    // Outside the song's folder the text has to carry the shared event, too: 1 or 2 events. Inside
    // it, events.json supplies that one, and the text has 0 or 1.
    EXPECT_EQ(count(ChartFiles::saveAsText(OwnEvents::KEPT, false)), own + 1) << "far from the song's events.json";
    EXPECT_EQ(count(ChartFiles::saveAsText(OwnEvents::KEPT, true)), own);
    EXPECT_TRUE(ChartFiles::isInSong(String(std::filesystem::absolute(mod.folder + "songs/tune/charts/new.json"))));
    // "tune 2" begins with "tune", so comparing the beginnings of paths without the slash would
    // take it for the same song.
    EXPECT_FALSE(ChartFiles::isInSong(String(mod.folder + "songs/tune 2/charts/new.json")));
    Charter::undos->save();
  }
}

TEST_F(KeepingTest, ATrialPlaysACopy) {
  edit();
  change();
  const double length = now<Charter>()->notesGroup->members[0].as<editors::charter::CharterNote>()->susLength;
  const auto play = [] {
    skipCurtain();
    now<Charter>()->_chart_playtest();
    ASSERT_TRUE(until([] { return !!now<PlayState>(); }));
  };
  // Gives the editor three frames after its return, so that its notes can be counted.
  const auto back = [] {
    skipCurtain();
    now<PlayState>()->backToEditor();
    ASSERT_TRUE(until([] { return !!now<Charter>(); }));
    frames(3);
  };
  play();
  // A script could do this to the song that is played. Back in the editor, both notes and the old
  // speed must be there.
  PlayState::SONG.strumLines()[0].notes().clear();
  Record(PlayState::SONG).set("scrollSpeed", 9);
  back();
  EXPECT_EQ(now<Charter>()->notesGroup->length, 2);
  EXPECT_NE(PlayState::SONG.scrollSpeed(), 9);
  // The steps made before the trial can still be undone after it. The redo below brings the change
  // back as unsaved work for the next part.
  now<Charter>()->_edit_undo();
  EXPECT_LT(now<Charter>()->notesGroup->members[0].as<editors::charter::CharterNote>()->susLength, length);
  now<Charter>()->_edit_redo();

  // Its script goes on to another song.
  play();
  // The loaded song is another one now, but the work on trial still belongs to "tune" and has to
  // be written there.
  PlayState::__loadSong("gust", "hard");
  EXPECT_TRUE(editors::dialog::trySave(Function(&Charter::savePlaytest)));
  EXPECT_GT(held(kFile), 0);
  EXPECT_EQ(mod.read("songs/gust/charts/hard.json"), "");
  back();
  EXPECT_EQ(now<Charter>()->notesGroup->length, 2);

  // Played from a menu, and opened by a script as it is.
  PlayState::loadSong("gust", "hard");
  go(make<PlayState>());
  go(make<Charter>("gust", "hard", false));
  EXPECT_EQ(Charter::__song, "gust"_s);
  // The chart in "tune" has two notes, so this number can only come from the other song.
  EXPECT_GT(now<Charter>()->notesGroup->length, 100);
  // The new editor follows one of another song, and must not write to the file that the former
  // had.
  const std::string before = mod.read(kFile);
  change();
  now<Charter>()->_file_save();
  EXPECT_GT(held("songs/gust/charts/hard.json"), 0);
  EXPECT_EQ(mod.read(kFile), before);
}

TEST_F(KeepingTest, WorkIsRescuedWhereverNobodyCanBeAsked) {
  struct Case {
    const char* what;
    // Runs right after a change has been made, and ends or leaves the editor in its own way.
    std::function<void()> end;
    int copies;
  };
  const auto play = [] {
    skipCurtain();
    now<Charter>()->_chart_playtest();
    until([] { return !!now<PlayState>(); });
  };
  // A static variable needs no capture, so the lambdas in the list can call it with empty
  // brackets.
  static const auto trial = play;
  const FileDialogs dialogs;
  for (const Case& c :
       {Case{"the program ends", [] { Rescue::autosave(); }, 1},
        Case{"a script leads out of the editor", [] { go(make<flixel::FlxState>()); }, 1},
        Case{"out of a trial", [] { trial(), go(make<flixel::FlxState>()); }, 1},
        Case{"a script restarts the game in a trial", [] { trial(), FlxG::resetGame(), frames(4); }, 1},
        Case{"a script changes the mod",
             [&] {
               // Changing the mod must write the copy while the old one is still known. Afterwards
               // the mod is set up again, for the checks and the cases that follow.
               skipCurtain();
               ModsFolder::switchMod(nullptr);
               frames(4);
               EXPECT_EQ(ModsFolder::currentModFolder, nullptr);
               ModsFolder::currentModFolder = "mod";
               mod.mount();
             },
             1},
        Case{"to another chart", [] { go(make<Charter>("gust", "hard")); }, 1},
        Case{"to a character", [] { go(make<CharacterEditor>("bf")); }, 1},
        Case{"the program ends in a trial", [] { trial(), Rescue::autosave(); }, 1},
        Case{"the file was saved since the last copy",
             [] {
               // The first copy is made here. Undo, save and redo then lead to the same work
               // again, but the file is newer than that copy, which therefore counts no longer.
               options::Options::charterAutoSavesSeperateFolder = true;
               wait();
               options::Options::charterAutoSavesSeperateFolder = false;
               now<Charter>()->_edit_undo();
               now<Charter>()->_file_save();
               now<Charter>()->_edit_redo();
               Rescue::autosave();
             },
             2},
        Case{"the file was gone, and saved after a copy went elsewhere",
             [&] {
               // Saved elsewhere first, so the next automatic save makes a copy instead of writing
               // the song's file. When that file is then removed and saved anew, the copy is older
               // than it, and the redone work needs another.
               now<Charter>()->_edit_undo();
               dialogs.answer(std::filesystem::absolute(mod.folder + "elsewhere.json").string());
               now<Charter>()->_file_saveas();
               finish();
               now<Charter>()->_edit_redo();
               options::Options::charterAutoSavesSeperateFolder = true;
               wait();
               options::Options::charterAutoSavesSeperateFolder = false;
               now<Charter>()->_edit_undo();
               std::filesystem::remove(mod.folder + kFile);
               now<Charter>()->_file_save();
               now<Charter>()->_edit_redo();
               Rescue::autosave();
             },
             2},
        Case{"a trial alone", [] { trial(); }, 0},
        Case{"the player doesn't want it", [] { skipCurtain(), SaveWarning::leave(false), frames(4); }, 0},
        Case{"nor after a trial", [] { trial(), skipCurtain(), SaveWarning::leave(false), frames(4); }, 0}}) {
    SCOPED_TRACE(c.what);
    edit();
    // Only after edit, because opening an editor may still rescue what the case before left
    // unsaved.
    std::filesystem::remove_all(mod.folder + "songs/tune/autosaves");
    files::invalidateCache();
    change();
    c.end();
    EXPECT_EQ(copies().size(), c.copies);
    for (const std::string& copy : copies()) EXPECT_GT(held(copy), 0);
    // A rescue goes into a copy, never into the song's own file, which still has its unchanged
    // notes.
    EXPECT_EQ(held(kFile), 0);
    // A second rescue must add nothing. "A trial alone" is left out, because its work is still
    // unsaved and a rescue would rightly write its first copy.
    if (c.copies || std::string(c.what).find("player") != std::string::npos) {
      Rescue::autosave();
      EXPECT_EQ(copies().size(), c.copies) << "once";
    }
  }

  String one = "hard", other = one;  // of two games that end at the same moment
  // The name is passed as a variable, which may be changed to the one really used. Both start as
  // "hard", and yet each text has to be found under its own name afterwards.
  editors::writeAutosave(String(mod.folder), one, ".json", "one");
  editors::writeAutosave(String(mod.folder), other, ".json", "other");
  EXPECT_EQ(mod.read(one.str() + ".json") + " " + mod.read(other.str() + ".json"), "one other");
}

TEST_F(KeepingTest, WhatStandsInADialogIsRescuedAndFoundAgain) {
  const Ref<Charter> editor = edit();
  // What is typed here belongs to the dialog until it is accepted, so it isn't in the editor's
  // chart.
  auto dialog = make<editors::charter::ChartDataScreen>(editor->chart);
  editor->openSubState(dialog);
  frames(2);
  Rescue::onExit();
  EXPECT_TRUE(copies().empty()) << "nobody has touched it";
  // The text below is put straight into the label, so this click stands for the player having
  // touched the dialog.
  click(5, 5);
  dialog->stageTextBox->label->text = "harbour";
  Rescue::onExit();
  ASSERT_EQ(copies().size(), 1u);
  EXPECT_NE(mod.read(copies()[0]).find("harbour"), std::string::npos);

  // Opens the editor and looks whether the topmost child of Main is a notice that names the copy.
  // The notice is removed, so that the next call can't find it again.
  const auto notice = [&](const String& difficulty) {
    edit("tune", difficulty);
    const Ref<Object> last = Main::instance->getChildAt(Main::instance->numChildren - 1);
    const auto shown = last.as<backend::system::Notice>();
    const bool names = shown && String(shown->text).indexOf(copies()[0]) >= 0;
    if (shown) Main::instance->removeChild(shown);
    return names;
  };
  EXPECT_TRUE(notice("hard"));
  // "har" is the beginning of "hard", so a copy must not be matched by the start of its name.
  EXPECT_FALSE(notice("har")) << "it is another one's";
  // The content stays the same and only the time moves. A whole minute is beyond any rounding of
  // file times.
  std::filesystem::last_write_time(mod.folder + kFile,
                                   std::filesystem::file_time_type::clock::now() + std::chrono::minutes(1));
  EXPECT_FALSE(notice("hard")) << "it was saved since";
}

TEST_F(KeepingTest, AScriptMayRefuseTheWayOut) {
  auto script = make<backend::scripting::DummyScript>("refusing");
  int refusals = 0;
  script->set("onStateSwitch", Function([&](const Ref<backend::scripting::events::CancellableEvent>& event) {
                // With 0 the first switch is refused, with 1 the second, and with -1 none, since
                // counting down never meets 0 again.
                if (refusals-- == 0) event->cancel();
              }));
  for (const int atOnce : {0, 1}) {  // or when the curtain is down
    const Ref<Charter> editor = edit();
    frames(60);
    editor->stateScripts->add(script);
    change();
    // With nothing unsaved, the exit below needs no question.
    editor->_file_save();
    refusals = atOnce;
    editor->_file_exit();
    // Long enough for the curtain to fall, and for the second attempt behind it to be refused.
    frames(100);
    ASSERT_EQ(now<Charter>(), editor);
    change();
    refusals = atOnce;
    // This gives the work up. As the way out is refused, that decision must not outlast it.
    SaveWarning::leave(false);  // as it is
    frames(100);
    ASSERT_EQ(now<Charter>(), editor);
    EXPECT_TRUE(SaveWarning::showWarning);
    refusals = -1;
    go(make<flixel::FlxState>());
    // The folder isn't emptied between the two rounds, so there are 1 and then 2 copies. The work
    // counts as wanted again, although the player had given it up.
    EXPECT_EQ(copies().size(), atOnce + 1) << "this time it was another way";
  }
}

// "As..." into one of the song's own files is the command without it; into another one it leaves the first as it was.
TEST_F(KeepingTest, SaveAsLosesAndDoublesNothing) {
  const FileDialogs dialogs;
  const std::string song = std::filesystem::absolute(mod.folder + "songs/tune/").string();
  const std::string withEvents = std::string(kChart).replace(std::string(kChart).rfind("[]"), 2,
                                                             R"([{"name": "Own", "time": 5000, "params": []}])");
  struct Case {
    void (Charter::*command)(const Value&);
    const char* file;
    bool unsaved;
    int events;  // when the chart is opened again
  };
  // Saving the chart's own file without events is the one case that leaves something unsaved: the
  // event is then in no file, and is missing when the chart is opened again.
  for (const Case& c : {Case{&Charter::_file_saveas, "charts/hard.json", false, 1},
                        Case{&Charter::_file_saveas_no_events, "charts/hard.json", true, 0},
                        Case{&Charter::_file_events_saveas, "events.json", false, 1},
                        Case{&Charter::_file_meta_saveas, "meta.json", false, 1},
                        Case{&Charter::_file_meta_saveas, "meta-hard.json", false, 1},
                        Case{&Charter::_file_events_saveas, nullptr, false, 1},
                        Case{&Charter::_file_saveas_halvern, "exported.json", false, 1},
                        Case{&Charter::_file_saveas_jvolegacy, "exported.json", false, 1}}) {
    SCOPED_TRACE(c.file ? c.file : "as it is proposed");
    mod.write(kFile, withEvents);
    // Cases that save events leave this file behind, and its events would be added to the next
    // chart's.
    std::filesystem::remove(song + "events.json");
    files::invalidateCache();
    edit();
    // The chart is otherwise unchanged, so this gives the metadata something to save.
    if (c.command == &Charter::_file_meta_saveas) rename(c.file);
    std::string file = c.file ? song + c.file : "";
    // Without a given file there are two rounds. The first answers with an empty path, which
    // cancels, and learns what the dialog proposes; the second accepts it.
    for (int times = c.file ? 1 : 2; times > 0; --times) {
      dialogs.answer(file);
      (now<Charter>().get()->*c.command)({});
      finish();
      // The recorded request ends with the proposed path behind its last "=", followed by one more
      // character that is cut off below.
      file = dialogs.asked().substr(dialogs.asked().rfind('=') + 1);
      file.pop_back();
    }
    EXPECT_TRUE(!c.file || std::filesystem::exists(song + c.file));
    EXPECT_EQ(Charter::isUnsaved(), c.unsaved);
    Charter::undos->save();
    edit();
    EXPECT_EQ(now<Charter>()->eventsGroup->length, c.events);
  }

  const auto saveAs = [] {
    now<Charter>()->_file_saveas();
    finish();
  };
  mod.write(kFile, withEvents);
  edit();
  change();
  dialogs.answer(song + "charts/expert.json");
  saveAs();
  EXPECT_FALSE(Charter::isUnsaved());
  // The dialog still answers with expert.json, so the one file that had the whole work is
  // overwritten by a text without events.
  now<Charter>()->_file_saveas_no_events();
  finish();
  EXPECT_TRUE(Charter::isUnsaved()) << "no file has all of it any more";
  Charter::undos->save();

  mod.write(kFile, kChart);
  edit();
  saveAs();
  // The last save went elsewhere, and the song's file is kept from being overwritten. With nothing
  // to write, that is no reason to ask.
  for (const auto save : {&Charter::_file_save, &Charter::_file_save_no_events, &Charter::_file_events_save}) {
    (now<Charter>().get()->*save)({});
    frames(3);
    EXPECT_FALSE(now<Charter>()->subState) << "nothing was changed, and there are no events";
  }
  change();
  saveAs();
  saveAs();
  // The work has gone to expert.json twice, and hard.json was to stay as it was, so a plain save
  // asks first.
  now<Charter>()->_file_save();
  answer("Cancel");
  EXPECT_EQ(held(kFile), 0);
  // The file now has just what the editor shows. After a change, a save elsewhere and an undo they
  // are equal again, so writing loses nothing.
  mod.write(kFile, ChartFiles::saveAsText(OwnEvents::KEPT, true).view());
  change();
  saveAs();
  now<Charter>()->_edit_undo();
  now<Charter>()->_file_save();
  frames(3);
  EXPECT_FALSE(now<Charter>()->subState) << "it was undone";
  mod.write(kFile, kChart);
  change();
  // Here the file does differ, so the question comes, and the editor is left after the answer.
  SaveWarning::saveAndLeave(false);
  answer("Overwrite");
  EXPECT_GT(held(kFile), 0);
  EXPECT_TRUE(until([] { return !!now<editors::charter::CharterSelection>(); }));

  edit("dusty wings");  // the game's own: the mod has no file of it yet
  // The mod has no folder for this song yet, but a file put there would still belong to it.
  EXPECT_TRUE(ChartFiles::isInSong(String(mod.folder + "songs/dusty wings/charts/new.json")));
  dialogs.answer(mod.folder + "elsewhere/hard.json");
  saveAs();
  change();
  now<Charter>()->_file_save();
  frames(3);
  EXPECT_FALSE(now<Charter>()->subState) << "nothing is lost there";
  EXPECT_GT(held("songs/dusty wings/charts/hard.json"), 0);
}

// Whoever accepts what the dialog proposes, or only changes the name, finds the file again.
TEST_F(KeepingTest, SaveAsProposesAPlaceWhereFilesAreRead) {
  const FileDialogs dialogs;
  const auto accept = [&](const auto& editor, const std::string& name) {
    // The cancelled round comes first, because it makes the dialog name its proposal. The second
    // takes the folder from that and only puts in the name.
    for (const bool cancels : {true, false}) {
      const std::string asked = dialogs.asked().substr(dialogs.asked().rfind('=') + 1);
      const auto songs = files::list(mod.folder + "songs");
      dialogs.answer(cancels ? "" : asked.substr(0, asked.rfind('/') + 1) + name);
      editor->_file_saveas();
      frames(3);
      EXPECT_TRUE(ScreenTest::wait([&] { return !editor->subState; }));
      EXPECT_TRUE(!cancels || files::list(mod.folder + "songs") == songs) << "an empty one would hide the game's";
    }
  };
  edit("gust");
  change();
  accept(now<Charter>(), "hard.json");
  EXPECT_GT(held("songs/gust/charts/hard.json"), 0);
  EXPECT_FALSE(Charter::isUnsaved());
  go(make<CharacterEditor>("dad"));
  accept(now<CharacterEditor>(), "lamp.xml");
  EXPECT_NE(mod.read("data/characters/lamp.xml"), "");

  // The menus show a new difficulty only if the song's file names it, or none.
  mod.write("songs/tune/meta.json", R"({"bpm": 120, "difficulties": ["hard"]})");
  // Read from the files and not from the editor, so it shows what a menu would list.
  const auto difficulties = [] { return backend::chart::Chart::loadChartMeta("tune").difficulties().join(" "); };
  edit();
  describe("difficulties", Array<String>{"hard", "endless"});
  // The name has no ending and still has to become a chart that is found. Only "expert" is added
  // to the list in the file; "endless" stays in the editor until the metadata is saved.
  accept(now<Charter>(), "expert");
  EXPECT_EQ(difficulties(), "hard expert"_s);
  EXPECT_TRUE(Charter::isUnsaved()) << "the list was changed before";
  now<Charter>()->_file_meta_save();
  EXPECT_EQ(difficulties(), "hard endless expert"_s);
  EXPECT_FALSE(Charter::isUnsaved());
  change();
  now<Charter>()->_file_saveas();  // "expert" again: the dialog hasn't asked whether to overwrite "expert.json"
  finish();
  answer("Ok");
  EXPECT_EQ(held("songs/tune/charts/expert.json"), 0);
  EXPECT_TRUE(Charter::isUnsaved());
  Charter::undos->save();
  mod.write("songs/tune/meta-normal.json", R"({"difficulties": ["normal"]})");  // the menus read it, not meta.json
  edit();
  accept(now<Charter>(), "remix");
  EXPECT_EQ(difficulties(), "normal remix"_s);
  // The tempo stands only in this chart of another format, so saving has to put 150 where the new
  // difficulty finds it.
  mod.write("songs/imported/charts/normal.json", R"({"song": {"bpm": 150, "notes": []}})");  // no meta.json
  edit("imported", "normal");
  accept(now<Charter>(), "hard.json");
  EXPECT_EQ(backend::chart::Chart::loadChartMeta("imported").bpm(), 150);

  // A new tempo goes with the notes that it has moved, and with no others.
  edit("dusty wings");
  const double tempo = PlayState::SONG.meta().bpm();
  describe("bpm", 2 * tempo);
  // The new chart takes the doubled tempo along, while "hard" keeps the old one. As "hard" is the
  // chart that was opened, the change is still unsaved for it.
  accept(now<Charter>(), "expert.json");
  EXPECT_EQ(backend::chart::Chart::parse("dusty wings", "expert").meta().bpm(), 2 * tempo);
  EXPECT_EQ(backend::chart::Chart::parse("dusty wings", "hard").meta().bpm(), tempo);
  EXPECT_TRUE(Charter::isUnsaved());

  // What is saved into the mod would be hidden by an add-on.
  const std::string addon = mod.mods + "addon/songs/lent/";
  files::write(addon + "charts/hard.json", kChart);
  files::write(addon + "events.json", kEvents);
  const auto library = Paths::assetsTree->addLibrary(
      backend::assets::ModsFolder::loadModLib(String(mod.mods + "addon/"), true, "addon"));
  edit("lent");
  change();
  // The add-on lies over the mod, so the file has to go into the add-on's folder. From the mod's,
  // the chart opened below would still have its old notes.
  accept(now<Charter>(), "hard.json");
  EXPECT_FALSE(Charter::isUnsaved());
  edit("lent");
  EXPECT_GT(now<Charter>()->notesGroup->members[0].as<editors::charter::CharterNote>()->susLength, 0);
  EXPECT_EQ(now<Charter>()->eventsGroup->length, 1) << "those of its events.json";
  const std::string lodger = mod.mods + "addon/data/characters/lodger.xml";
  files::write(lodger, "<character/>");
  go(make<CharacterEditor>("lodger"));
  accept(now<CharacterEditor>(), "lodger.xml");
  EXPECT_NE(files::readText(lodger), "<character/>");
  EXPECT_EQ(mod.read("data/characters/lodger.xml"), "");
  // The tree of assets is static, so the add-on would otherwise still be there in later tests.
  Paths::assetsTree->removeLibrary(library);
}

// What a script's function returns is whatever its last line gives.
TEST_F(KeepingTest, AScriptMaySaveInItsOwnWay) {
  struct Case {
    const char* code;  // of the script, or of its editor
    bool saves;
  };
  // A function that gives false or nothing counts as a save all the same. Only one that fails, by
  // calling "nothing", which the script doesn't define, keeps the player in the editor.
  for (const Case& c :
       {Case{"SaveWarning.saveFunc = function() SaveWarning.showWarning = false;", true},
        Case{"SaveWarning.saveFunc = function() {}", true}, Case{"SaveWarning.saveFunc = function() nothing();", false},
        Case{"function _file_save(option) false;", true}, Case{"function saveTo(path, apart) false;", true},
        Case{"function saveTo(path, apart) nothing();", false}}) {
    SCOPED_TRACE(c.code);
    // Code that begins with "function" becomes a method of the script's editor and is there from
    // the start; the rest runs in more(), after the change.
    const bool isEditor = std::string(c.code).starts_with("function");
    const Ref<backend::scripting::Script> script = backend::scripting::Script::fromString(
        String("import jivo.editors.SaveWarning; import jivo.editors.charter.Charter; class Own extends Charter {" +
               std::string(isEditor ? c.code : "") +
               "} function edit() return new Own('tune', 'hard'); function more() {" + (isEditor ? "" : c.code) + "}"),
        "own.hx");
    script->load();
    skipCurtain();
    open(script->call("edit").to<Ref<Charter>>());
    frames(3);
    change();
    script->call("more");
    skipCurtain();
    SaveWarning::saveAndLeave(false);
    EXPECT_EQ(until([] { return !now<Charter>(); }), c.saves);
    // None of these functions writes anything, so the file must be untouched even where the editor
    // was left.
    EXPECT_EQ(held(kFile), 0);
    if (Charter::undos) Charter::undos->save();
  }
}

// Put in the chart's place, a copy brings with it what would have gone into the song's other files.
TEST_F(KeepingTest, ACopyTakesTheChartsPlace) {
  mod.write("songs/tune/events.json", kEvents);
  edit();
  change();
  const Ref<Charter> editor = now<Charter>();
  editor->deleteSelection(editors::charter::Selected{editor->eventsGroup->members[0].as<editors::ui::UISprite>()});
  rename("Another");
  // Nobody is asked on this way, so the change, the deleted event and the new name go into one
  // copy.
  go(make<flixel::FlxState>());
  ASSERT_EQ(copies().size(), 1u);
  EXPECT_EQ(mod.read("songs/tune/events.json"), kEvents);

  mod.write(kFile, mod.read(copies()[0]));
  edit();
  EXPECT_GT(now<Charter>()->notesGroup->members[0].as<editors::charter::CharterNote>()->susLength, 0);
  // events.json still has its event, but the copy knows that it was deleted. Unlike a file changed
  // by another program, this one is as it was when the copy was made.
  EXPECT_EQ(now<Charter>()->eventsGroup->length, 0);
  EXPECT_EQ(PlayState::SONG.meta().displayName(), "Another"_s);
  rename("A third");  // which the chart itself says now
  now<Charter>()->_file_save();
  EXPECT_FALSE(Charter::isUnsaved());
  // The deletion that the copy carried reaches the shared file only with this save.
  EXPECT_EQ(parsed(mod.read("songs/tune/events.json")).get<Array<Value>>("events").length(), 0);
}

TEST_F(KeepingTest, CharactersToo) {
  const std::string file = "data/characters/someone.xml",
                    text = "<character><anim name=\"idle\" anim=\"idle\"/></character>";
  // Writes the file afresh and adds an animation that it lacks, so finding "wave" in a file tells
  // whether the work was written there.
  const auto begin = [&] {
    mod.write(file, text);
    skipCurtain();
    open(make<CharacterEditor>("someone"));
    frames(3);
    now<CharacterEditor>()->createAnim(
        Record{{"name", "wave"}, {"anim", "wave"}, {"fps", 24}, {"loop", false}, {"x", 0}, {"y", 0}});
    EXPECT_TRUE(now<CharacterEditor>()->undos->unsaved);
  };
  begin();
  // A comment at the end changes the file but not the character, and even that must not be
  // overwritten without asking.
  mod.write(file, text + "<!-- another program's -->");
  SaveWarning::saveAndLeave(false);
  EXPECT_EQ(mod.read(file).find("wave"), std::string::npos);
  answer("Overwrite");
  EXPECT_NE(mod.read(file).find("wave"), std::string::npos);
  EXPECT_TRUE(until([] { return !now<CharacterEditor>(); }));
  // The player was asked and the work saved, so no copy is needed.
  EXPECT_TRUE(copies("data/characters/autosaves").empty());

  begin();
  const FileDialogs dialogs;
  dialogs.answer(mod.folder + "data/characters/another.xml");
  now<CharacterEditor>()->_file_saveas();
  // The file dialog may answer some frames later; the work counts as saved only then.
  EXPECT_TRUE(ScreenTest::wait([] { return !now<CharacterEditor>()->undos->unsaved; }));
  now<CharacterEditor>()->deleteAnim("idle");
  // The character now lives in another.xml, so a plain save would overwrite the first file and has
  // to ask.
  now<CharacterEditor>()->_file_save();
  answer("Cancel");
  EXPECT_EQ(mod.read(file), text) << "the first one stays as it was";
  // The deletion is still unsaved, and opening the next editor would write a copy of it, which
  // would then be counted below.
  Rescue::save = nullptr;

  begin();
  go(make<flixel::FlxState>());
  ASSERT_EQ(copies("data/characters/autosaves").size(), 1u);
  EXPECT_NE(mod.read(copies("data/characters/autosaves")[0]).find("wave"), std::string::npos);
  EXPECT_EQ(mod.read(file), text);
}

}  // namespace
}  // namespace jivo
