// The chart editor's dialogs, and what its wizards write to the disk.

#include "flixel/math/FlxPoint.h"
#include "jivo/ModScreen.h"
#include "jivo/backend/chart/Chart.h"
#include "jivo/backend/chart/EventsData.h"
#include "jivo/editors/charter/ChartCreationScreen.h"
#include "jivo/editors/charter/ChartDataScreen.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterEventScreen.h"
#include "jivo/editors/charter/CharterEventTypeSelection.h"
#include "jivo/editors/charter/CharterMetaDataScreen.h"
#include "jivo/editors/charter/CharterNoteTypesList.h"
#include "jivo/editors/charter/CharterSelection.h"
#include "jivo/editors/charter/CharterStrumlineScreen.h"
#include "jivo/editors/charter/EventButton.h"
#include "jivo/editors/charter/NoteTypeButton.h"
#include "jivo/editors/charter/SongCreationScreen.h"
#include "jivo/editors/charter/SongFiles.h"
#include "jivo/editors/charter/StrumLineButton.h"
#include "jivo/editors/ui/UIAutoCompleteTextBox.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/editors/ui/UICheckbox.h"
#include "jivo/editors/ui/UIDropDown.h"
#include "jivo/editors/ui/UIFileExplorer.h"
#include "jivo/editors/ui/UINumericStepper.h"
#include "jivo/editors/ui/UIWarningSubstate.h"
#include "jivo/game/PlayState.h"
#include "jivo/menus/FreeplaySonglist.h"
#include "jivo/options/OptionsScreen.h"
#include "jivo/options/OptionsTree.h"
#include "jivo/options/type/TextOption.h"
#include "runtime/Json.h"

namespace jivo::editors::charter {
namespace {

using backend::assets::Paths;
using backend::chart::ChartEvent;
using backend::chart::ChartMetaData;
using game::PlayState;
using options::OptionsScreen;

// A mod that the wizards write into, and a screen for the dialogs.
class ChartDialogsTest : public ScreenTest {
 protected:
  void write(const std::string& path, const std::string& text) const { mod.write(path, text); }
  // A file with no text gives an empty Record, which ASSERT_TRUE takes as false. That is how the
  // tests below tell that a file wasn't written.
  Record read(const std::string& path) const {
    const std::string text = mod.read(path);
    return text.empty() ? Record() : Json::parse(String(text)).to<Record>();
  }
  // All files and folders of the mod.
  std::string listing() const {
    // The directory iterator promises no order, so the paths are sorted to make two listings
    // comparable. They hold names and not contents: a file that was overwritten in place would not
    // show here.
    std::vector<std::string> paths;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(mod.mods))
      paths.push_back(std::filesystem::relative(entry.path(), mod.mods).string());
    std::sort(paths.begin(), paths.end());
    std::string all;
    for (const std::string& path : paths) all += path + "\n";
    return all;
  }

  // The wait lets a dialog that was just opened or closed settle before the top one is looked at.
  // The cast tells whether it is the expected one, so callers that doubt it check the result, and
  // comparing it with an earlier reference shows that the same dialog is back.
  template <class Dialog>
  static Ref<Dialog> dialog() {
    frames(3);
    return top().as<Dialog>();
  }
  // In the middle of a widget, wherever its camera shows it.
  static void clickOn(const Ref<ui::UISprite>& widget, double width, double height) {
    frames(60);  // it has popped up
    // The camera is the one the widget was last drawn with, so it has to have been drawn before
    // this line.
    Ref<flixel::FlxCamera> camera = widget->__lastDrawCameras[0];
    // From the widget's place in the world to a place on the screen. With a camera at 100 scrolled
    // by 40, a widget at 200 and a width of 50, the click lands at 100 + 200 - 40 + 25 = 285.
    click(camera->x + widget->x - camera->scroll->x + width / 2,
          camera->y + widget->y - camera->scroll->y + height / 2);
    frames(3);
  }
  // Slice sprites are measured by bWidth and bHeight. The form with explicit sizes is for other
  // widgets, and for rows where the middle is not the spot to hit.
  static void clickOn(const Ref<ui::UISliceSprite>& widget) { clickOn(widget, widget->bWidth, widget->bHeight); }
  // The click gives the box the focus. The old text is then removed directly and the cursor set
  // back to 0, so that the new text replaces it instead of being inserted. The text itself goes
  // through the window's input signal, as from a keyboard.
  static void typeInto(const Ref<ui::UITextBox>& box, const String& text) {
    clickOn(box);
    box->label->text = "";
    box->position = 0;
    program->window->onTextInput->dispatch(text);
    frame();
  }
  // Moves down until the place is reached, so a place before the current one relies on the list
  // wrapping around. A place that the list doesn't have would keep the loop before the return key
  // going forever.
  static void choose(const Ref<OptionsScreen>& screen, int place) {
    frames(2);
    while (screen->curSelected != place) press(SDLK_DOWN);
    press(SDLK_RETURN);
    frames(3);
  }
  static String nameOf(const Ref<OptionsScreen>& screen, int place) {
    return screen->members[place].as<options::type::TextOption>()->text;
  }

  Mod mod{"mine"};
};

// The least that a song needs here. The bytes are no real music: SongFiles writes them as they
// are, and it is the wizard's file explorer that refuses them.
const SongCreationRecord song(const String& name) {
  return Record{{"meta", Record{{"name", name}, {"bpm", 100}, {"difficulties", Array<String>{"normal"}}}},
                {"instBytes", Bytes::ofString("music")}};
}

TEST_F(ChartDialogsTest, NewSongsNeverTouchWhatIsThere) {
  // The last line has no line break at its end. One has to be added before the new name, or the
  // list would read "OneMy Song".
  write("data/freeplaySonglist.txt", "# ours\nOne");
  // A false result means that the song was made. Refusals and failures give a true one, throughout
  // SongFiles.
  EXPECT_FALSE(SongFiles::createSong(song("My Song")));
  EXPECT_EQ(mod.read("data/freeplaySonglist.txt"), "# ours\nOne\nMy Song\n");
  EXPECT_EQ(read("songs/My Song/meta.json").get<double>("bpm"_s), 100);
  EXPECT_TRUE(files::isFolder(mod.folder + "songs/My Song/charts"));
  EXPECT_EQ(mod.read("songs/My Song/song/Inst.ogg"), "music");

  // There is no meta.json, yet the folder is somebody's song. It has to block "Sounds Only"
  // although the case differs.
  write("songs/sounds only/song/inst.OGG", "somebody's");
  const std::string before = listing();
  // Names that differ from a song just in case, that are empty, that lead to another folder or
  // that contain a line break or a colon. All are refused, and the listing further down shows that
  // they left nothing behind.
  for (const char* name :
       {"my song", "MY SONG", "Sounds Only", "", ".", "..", "../x", "a/b", "a\\b", "a\nb", "Re:Zero"})
    EXPECT_TRUE(SongFiles::createSong(song(name))) << name;
  // Too long for a file: half of it is written by then.
  EXPECT_TRUE(SongFiles::createSong(song(std::string(300, 'x'))));
  write("songs/blocked", "a file where the folder belongs");
  EXPECT_TRUE(SongFiles::createSong(song("blocked")));
  // The blocking file was not in the first listing, so it goes before the two are compared. It is
  // removed behind the back of the files functions, which is why their cache has to be dropped.
  std::filesystem::remove(mod.folder + "songs/blocked");
  files::invalidateCache();
  EXPECT_EQ(listing(), before);

  // What somebody who was killed left behind.
  write(".new song/song/Voices.ogg", "half");
  EXPECT_FALSE(SongFiles::createSong(song("Again")));
  // This finds ".new song" too, the folder where a song is put together. It has to be gone
  // afterwards, and the old voices must not have moved into the new song with it.
  EXPECT_EQ(listing().find("new song"), std::string::npos);
  EXPECT_EQ(listing().find("Again/song/Voices"), std::string::npos);

  // A list that can be read but not written.
  std::filesystem::remove(mod.folder + "data/freeplaySonglist.txt");
  // This needs a system with /proc. The link makes the very last step fail, when the song's files
  // could already be in place.
  std::filesystem::create_symlink("/proc/version", mod.folder + "data/freeplaySonglist.txt");
  files::invalidateCache();
  EXPECT_TRUE(SongFiles::createSong(song("Unlisted")));
  // A song that can't be listed is taken back as a whole.
  EXPECT_FALSE(files::isFolder(mod.folder + "songs/Unlisted"));

  files::write(mod.mods + "mine.zip", "");
  EXPECT_TRUE(SongFiles::createSong(song("Never Read"))) << "the archive hides the folder";
}

TEST_F(ChartDialogsTest, NewChartsNeverTouchWhatIsThere) {
  const ChartData chart = Record{{"vantorChart", true}, {"events", Array<Value>::make()}};
  // The record names "easy" alone, while HARD.json lies in the folder without being named. So
  // "hard" has to be refused because of the file, not because of the list.
  const ChartMetaData listed = Record{{"name", "listed"}, {"difficulties", Array<String>{"easy"}}};
  write("songs/listed/charts/HARD.json", "{}");
  write("songs/listed/meta.json", R"({"difficulties": ["easy"], "mine": 7})");
  for (const char* name : {"hard", "Hard", "", "../meta", "a/b", "difficulty: remix"})
    EXPECT_TRUE(SongFiles::createChart(listed, name, chart)) << name;
  EXPECT_FALSE(SongFiles::createChart(listed, "New", chart));
  EXPECT_TRUE(read("songs/listed/charts/New.json").get<bool>("vantorChart"_s));
  // The new name is added at the end in the case it was given, and a field that the game doesn't
  // know survives the rewriting.
  EXPECT_EQ(Json::stringify(read("songs/listed/meta.json")), R"({"difficulties":["easy","New"],"mine":7})"_s);

  write("songs/listed/meta-normal.json", R"({"difficulties": ["easy"]})");  // the menus read it, not meta.json
  EXPECT_FALSE(SongFiles::createChart(listed, "Newer", chart));
  // "New" is missing here because the names come from this file and not from meta.json, which got
  // it before.
  EXPECT_EQ(Json::stringify(read("songs/listed/meta-normal.json")), R"({"difficulties":["easy","Newer"]})"_s);

  // Where no names are given, the charts tell them. A name would hide the others.
  const std::string found = R"({ "difficulties": [] })";
  // The spacing is unusual on purpose: comparing the raw text shows that the file was not even
  // parsed and written again with the same content.
  write("songs/found/meta.json", found);
  EXPECT_FALSE(
      SongFiles::createChart(Record{{"name", "found"}, {"difficulties", Array<String>{"EASY"}}}, "new", chart));
  EXPECT_EQ(mod.read("songs/found/meta.json"), found);

  // A song of the game gets a file of its own in the mod.
  const ChartMetaData shipped = backend::chart::Chart::loadChartMeta("tutorial");
  // The mod has no chart of that name at this point. The names of the shipped song count as well,
  // again without regard to case.
  EXPECT_TRUE(SongFiles::createChart(shipped, "HARD", chart)) << "the game's would be hidden";
  EXPECT_FALSE(SongFiles::createChart(shipped, "new", chart));
  // Loaded anew, the song now takes its metadata from the mod. The three shipped names have to be
  // in it, or they would vanish from the menus.
  EXPECT_EQ(backend::chart::Chart::loadChartMeta("tutorial").difficulties().join(","), "easy,normal,hard,new"_s);

  // What can't be read stays as it is; where nothing can be written nothing is.
  write("songs/damaged/meta.json", "{ no");
  // The chart can still be made, so this is no failure; just the adding of the name is left out.
  EXPECT_FALSE(SongFiles::createChart(Record{{"name", "damaged"}}, "new", chart));
  EXPECT_EQ(mod.read("songs/damaged/meta.json"), "{ no");
  write("songs/blocked/charts", "a file where the folder belongs");
  const std::string before = listing();
  EXPECT_TRUE(SongFiles::createChart(Record{{"name", "blocked"}}, "new", chart));
  EXPECT_EQ(listing(), before);
}

TEST_F(ChartDialogsTest, ChartsAreListedWhetherTheSongNamesThemOrNot) {
  write("songs/renamed/meta.json", R"({"difficulties": ["harder"]})");
  write("songs/renamed/charts/Hard.json", "{}");
  write("songs/renamed/charts/HARDER.json", "{}");
  // Three rows are expected: "harder", "HARD" and the one for a new chart at the end. HARDER.json
  // is the chart that the metadata names and gets no second row, while Hard.json is listed after
  // the named ones and in capitals.
  const Ref<CharterSelection> selection = open(make<CharterSelection>());
  frames(3);
  // Row 0 makes a new song, so the songs begin at 1.
  choose(selection->main, 1);
  const Ref<OptionsScreen> difficulties = selection->optionsTree->top();
  ASSERT_EQ(difficulties->members.length(), 3);
  EXPECT_EQ(nameOf(difficulties, 0), "harder"_s);
  EXPECT_EQ(nameOf(difficulties, 1), "HARD"_s);
}

TEST_F(ChartDialogsTest, ANewSongIsMadeAndOpenedAtOnce) {
  write("songs/old/meta.json", R"({"bpm": 90, "color": "#0000FF"})");
  auto menu = open(make<CharterSelection>());
  ASSERT_EQ(menu->main->length, 2);
  // The menu starts on the first song and not on the row for a new one.
  EXPECT_EQ(menu->main->curSelected, 1);
  // The keys that choose() presses are meant for the menu, so no substate may be open over it.
  until([&] { return !menu->subState; });
  choose(menu->main, 0);
  auto wizard = dialog<SongCreationScreen>();
  ASSERT_TRUE(wizard);

  clickOn(wizard->saveButton);
  EXPECT_EQ(wizard->curPage, 0) << "without music there is no song";
  // What the explorer does once a file was picked, without the system's file dialog.
  wizard->instExplorer->file = Bytes::ofString("music");
  wizard->instExplorer->onFile(wizard->instExplorer->file);
  ASSERT_TRUE(dialog<ui::UIWarningSubstate>()) << "it can't be played";
  top().as<ui::UIWarningSubstate>()->close();
  ASSERT_EQ(dialog<SongCreationScreen>().get(), wizard.get());
  EXPECT_FALSE(wizard->instExplorer->file);
  // This time onFile isn't called. The check for playable music is passed over that way, and the
  // wizard can go on with bytes that are written as they are.
  wizard->instExplorer->file = Bytes::ofString("music");
  // Turns the voices off, as none are given here. The click lands 10 to the right and 10 down from
  // the corner of the checkbox.
  clickOn(wizard->needsVoicesCheckbox, 20, 20);
  typeInto(wizard->songNameTextBox, "Fresh");
  typeInto(wizard->bpmStepper, "128.456");
  clickOn(wizard->saveButton);
  ASSERT_EQ(wizard->curPage, 1);
  typeInto(wizard->difficulitesTextBox, "easy , hard");
  // The wizard has left the page with this box, so the text is set directly. The slash is refused
  // when the song is written, after the last page, and the wizard has to come back with its
  // entries.
  wizard->songNameTextBox->label->text = "AC/DC";
  clickOn(wizard->saveButton);
  ASSERT_TRUE(dialog<ui::UIWarningSubstate>());
  top().as<ui::UIWarningSubstate>()->close();
  ASSERT_EQ(dialog<SongCreationScreen>().get(), wizard.get());
  wizard->songNameTextBox->label->text = "Fresh";
  clickOn(wizard->saveButton);

  EXPECT_EQ(top().get(), menu.get());
  const Record meta = read("songs/Fresh/meta.json");
  ASSERT_TRUE(meta);
  // The tempo keeps its three decimals on the way from the box to the file.
  EXPECT_EQ(meta.get<double>("bpm"_s), 128.456);
  EXPECT_FALSE(meta.get<bool>("needsVoices"_s));
  EXPECT_EQ(meta.get<Array<String>>("difficulties"_s).join("|"), "easy|hard"_s);
  EXPECT_EQ(nameOf(menu->main, 1), "Fresh"_s);

  // A difficulty for it. A second one of that name is refused, and the wizard keeps what was entered.
  choose(menu->main, 1);
  Ref<OptionsScreen> difficulties = menu->optionsTree->top();
  // "easy", "hard" and the row for a new one, which is row 2 now and moves down to 3 once "brutal"
  // stands before it.
  ASSERT_EQ(difficulties->length, 3);
  choose(difficulties, 2);
  auto charts = dialog<ChartCreationScreen>();
  ASSERT_TRUE(charts);
  typeInto(charts->difficultyNameTextBox, " brutal ");
  typeInto(charts->scrollSpeedTextBox, "2.5");
  clickOn(charts->saveButton);
  EXPECT_EQ(nameOf(difficulties, 2), "brutal"_s);
  const ChartData chart = read("songs/Fresh/charts/brutal.json");
  ASSERT_TRUE(chart);
  EXPECT_EQ(chart.scrollSpeed(), 2.5);
  // A new chart begins with three strum lines, the last of them hidden.
  ASSERT_EQ(chart.strumLines().length(), 3);
  EXPECT_EQ(chart.strumLines()[1].position(), "boyfriend"_s);
  EXPECT_FALSE(chart.strumLines()[2].visible());

  // One that was only a name until now.
  choose(difficulties, 3);
  charts = dialog<ChartCreationScreen>();
  typeInto(charts->difficultyNameTextBox, "easy");
  clickOn(charts->saveButton);
  EXPECT_TRUE(read("songs/Fresh/charts/easy.json"));
  EXPECT_EQ(top().get(), menu.get());
  EXPECT_EQ(difficulties->length, 4);

  choose(difficulties, 3);
  charts = dialog<ChartCreationScreen>();
  typeInto(charts->difficultyNameTextBox, "Brutal");
  clickOn(charts->saveButton);
  ASSERT_TRUE(dialog<ui::UIWarningSubstate>());
  EXPECT_EQ(difficulties->length, 4);
  top().as<ui::UIWarningSubstate>()->close();
  ASSERT_EQ(dialog<ChartCreationScreen>().get(), charts.get());
  typeInto(charts->difficultyNameTextBox, "mild");
  clickOn(charts->saveButton);
  EXPECT_TRUE(read("songs/Fresh/charts/mild.json"));
  EXPECT_EQ(top().get(), menu.get());
}

TEST_F(ChartDialogsTest, StrumLineCardsFollowTheChart) {
  auto screen = open(make<ui::UIState>(false));
  ChartData made;
  screen->openSubState(
      make<ChartCreationScreen>(Function([&](const String&, const ChartData& chart) { made = chart; })));
  auto wizard = dialog<ChartCreationScreen>();
  auto card = [&](int place) { return wizard->strumLineList->buttons->members[place].as<StrumLineButton>(); };
  // The wizard starts with three cards. This adds a fourth without a speed of its own, and
  // deleting the first leaves three again, numbered anew from 0.
  wizard->strumLineList->addButton->callback();
  typeInto(wizard->scrollSpeedTextBox, "3");
  clickOn(card(0)->deleteButton);
  frames(2);
  ASSERT_EQ(wizard->strumLineList->buttons->length, 3);
  EXPECT_EQ(card(0)->idText->text, "Strumline - #0"_s);
  EXPECT_EQ(card(2)->scrollSpeedStepper->value, 3) << "it has no speed of its own";
  card(1)->scrollSpeedStepper->value = 1.5;
  // The chart's speed goes from 3 to 2.6. Card 0 held the same 3 and follows, card 1 was set to
  // 1.5 and stays, and card 2 must still have no speed in the finished chart.
  typeInto(wizard->scrollSpeedTextBox, "2.6");
  // Hands the chart to the callback directly, so the dialog remains open for the steps below.
  wizard->createChart();
  EXPECT_EQ(made.strumLines()[0].scrollSpeed(), 2.6) << "its own, but so far the chart's";
  EXPECT_EQ(made.strumLines()[1].scrollSpeed(), 1.5);
  EXPECT_FALSE(made.strumLines()[2].scrollSpeed());
  while (wizard->strumLineList->buttons->length > 0) clickOn(card(0)->deleteButton);
  // With the last card deleted, the save button must neither close the dialog nor make a chart.
  clickOn(wizard->saveButton);
  EXPECT_TRUE(dialog<ChartCreationScreen>()) << "a chart without strum lines can't be saved";
}

// Opened and saved, a record is what it was.
TEST_F(ChartDialogsTest, StrumLinesKeepWhatTheDialogCannotShow) {
  // The difficulties matter for the voices: "-bf-hard" ends in one of them, so the list offers
  // "-bf" beside it. Voices.ogg has no suffix and adds nothing.
  PlayState::SONG = Record{{"scrollSpeed", 1.25}, {"meta", Record{{"difficulties", Array<String>{"easy", "hard"}}}}};
  Charter::__song = "Sung";
  write("songs/sung/song/Voices-bf-hard.ogg", "");
  write("songs/sung/song/Voices.ogg", "");
  auto screen = open(make<ui::UIState>(false));
  // The position and the suffix are not among the dialog's choices, the strum positions have
  // uneven values and "mine" is unknown to the game. Opening and saving may not replace any of
  // them with the nearest choice.
  const ChartStrumLine line = Record{{"characters", Array<String>{"bf"}},
                                     {"type", 1},
                                     {"notes", Array<Value>::make()},
                                     {"position", "balcony"},
                                     {"strumPos", Array<double>{0, 62.5}},
                                     {"strumLinePos", 0.755},
                                     {"strumScale", 0.725},
                                     {"vocalsSuffix", "-lost"},
                                     {"mine", 7}};
  ChartStrumLine saved;
  screen->openSubState(
      make<CharterStrumlineScreen>(0, line, Function([&](const ChartStrumLine& made) { saved = made; })));
  auto dialog = this->dialog<CharterStrumlineScreen>();
  EXPECT_EQ(dialog->vocalsSuffixDropDown->options.join(" "), "NONE -bf-hard -bf"_s);
  EXPECT_TRUE(dialog->visibleCheckbox->checked);
  clickOn(dialog->saveButton);
  ASSERT_TRUE(saved);
  // The notes are the same array and not a copy.
  EXPECT_EQ(saved.notes().object().get(), line.notes().object().get());
  ChartStrumLine expected = line.copy();
  // "visible" is the one field that saving adds. A line without it counts as visible, as the
  // checkbox shows.
  expected.set("visible"_s, true);
  for (const String& key : expected.fields())
    EXPECT_EQ(Json::stringify(saved[key]), Json::stringify(expected[key])) << key;
  // The loop above would miss a field that the dialog made up, such as a scroll speed. The count
  // finds it: nine fields before, ten after.
  EXPECT_EQ(saved.fields().length(), expected.fields().length());
  EXPECT_FALSE(line.has("visible"_s));
}

TEST_F(ChartDialogsTest, MetadataKeepsWhatTheDialogCannotShow) {
  const ChartMetaData meta = Record{{"name", "song"},
                                    {"bpm", 128.456},
                                    {"parsedColor", static_cast<int>(0xff123456)},
                                    {"mine", 7},
                                    {"difficulties", Array<String>{"a", "b"}},
                                    {"customValues", Record{{"lives", 3}, {"title", "x"}}}};
  PlayState::SONG = Record{{"meta", meta}};
  auto screen = open(make<ui::UIState>(false));
  screen->openSubState(make<CharterMetaDataScreen>(meta));
  auto dialog = this->dialog<CharterMetaDataScreen>();
  // Beats are whole numbers, and the rest is cut off rather than rounded: 3.7 becomes 3.
  typeInto(dialog->beatsPerMeasureStepper, "3.7");
  clickOn(dialog->saveButton);
  const ChartMetaData saved = PlayState::SONG.meta();
  EXPECT_EQ(saved.bpm(), 128.456);
  EXPECT_EQ(saved.beatsPerMeasure(), 3);
  EXPECT_EQ(saved["mine"_s], 7);
  // The color is written as text without its alpha, so 0xff123456 gives "#123456".
  EXPECT_EQ(saved["color"_s], "#123456"_s);
  EXPECT_EQ(saved.difficulties().join(","), "a,b"_s);
  // Custom values pass through text boxes, so the number 3 comes back as the text "3".
  EXPECT_EQ(Json::stringify(saved["customValues"_s]), R"({"lives":"3","title":"x"})"_s);
  EXPECT_FALSE(meta.has("beatsPerMeasure"_s)) << "others may hold the old record";
}

// In the editor itself, on a chart of the mod.
class ChartEditorDialogsTest : public ChartDialogsTest {
 protected:
  void SetUp() override {
    ChartDialogsTest::SetUp();
    write("songs/odd/meta.json", R"({"bpm": 120, "needsVoices": false})");
    // Note types count from 1, with 0 for a note without one. The two events share the time 1000,
    // so they end up in one marker. The strum line has no scroll speed of its own.
    write("songs/odd/charts/normal.json", R"({"vantorChart": true, "scrollSpeed": 1.5, "stage": "stage",
      "noteTypes": ["First", "Second", "Third"],
      "strumLines": [{"characters": ["dad"], "type": 0, "position": "dad", "notes": [
        {"time": 0, "id": 0, "type": 1, "sLen": 0}, {"time": 500, "id": 1, "type": 3, "sLen": 0}]}],
      "events": [{"name": "BPM Change", "time": 1000, "params": [147.523]},
                 {"name": "Nobody Knows", "time": 1000, "params": [1, "two", null]}]})");
    editor = open(make<Charter>("odd", "normal"));
    ASSERT_TRUE(until([] { return !editor->subState; }));
  }
  void TearDown() override {
    // The editor and its undo list are static and would otherwise outlive the test, so both are
    // let go before the base class clears up.
    editor = nullptr;
    Charter::undos = nullptr;
    ChartDialogsTest::TearDown();
  }
  static String typesOfNotes() {
    auto types = Array<int>::make();
    for (const Ref<flixel::FlxBasic>& note : editor->notesGroup->members) types.push(note.as<CharterNote>()->type);
    return types.join(" ");
  }
  static inline Ref<Charter> editor;
};

TEST_F(ChartEditorDialogsTest, NoteTypesGoByTheirPlaces) {
  editor->editNoteTypesList();
  auto screen = dialog<CharterNoteTypesList>();
  ASSERT_TRUE(screen);
  const auto& rows = screen->noteTypesList->buttons->members;
  clickOn(screen->noteTypesList->addButton);
  ASSERT_EQ(rows.length(), 4);
  // The name takes the row's index, counted from 0, so the fourth row is number 3.
  EXPECT_EQ(rows[3].as<NoteTypeButton>()->textBox->label->text, "Note Type 3"_s);
  clickOn(rows[3].as<NoteTypeButton>()->deleteButton);
  clickOn(rows[0].as<NoteTypeButton>()->deleteButton);
  EXPECT_EQ(rows[0].as<NoteTypeButton>()->IDText->text, "0."_s);
  clickOn(screen->saveButton);
  EXPECT_EQ(editor->noteTypes.join(" "), "Second Third"_s);
  // With "First" gone, type 1 becomes 0 and type 3 moves down to 2, which still means "Third".
  // Undoing has to bring back the names and the notes' types together, as one without the other
  // would give notes the wrong type.
  EXPECT_EQ(typesOfNotes(), "0 2"_s) << "the first one's type is gone, the other is still a third";
  editor->_edit_undo();
  EXPECT_EQ(editor->noteTypes.join(" "), "First Second Third"_s);
  EXPECT_EQ(typesOfNotes(), "1 3"_s);
  editor->_edit_redo();
  EXPECT_EQ(typesOfNotes(), "0 2"_s);
}

TEST_F(ChartEditorDialogsTest, LinesWithTheChartsSpeedFollowIt) {
  // Reads the raw field, so a line without a speed gives null and not the chart's.
  const auto speed = [&](int line) { return editor->strumLines->at(line)->strumLine["scrollSpeed"_s]; };
  editor->createStrumline(1, Record{{"characters", Array<String>{"bf"}}, {"scrollSpeed", 1.5}});
  editor->createStrumline(2, Record{{"characters", Array<String>{"gf"}}, {"scrollSpeed", 2}});
  editor->chart_edit_data();
  auto screen = dialog<ChartDataScreen>();
  typeInto(screen->scrollSpeedStepper, "2.6");
  clickOn(screen->saveButton);
  EXPECT_TRUE(speed(0).isNull());
  EXPECT_EQ(speed(1), 2.6);
  EXPECT_EQ(speed(2), 2);
  editor->_edit_undo();
  EXPECT_EQ(speed(1), 1.5);
  EXPECT_EQ(speed(2), 2);
}

TEST_F(ChartEditorDialogsTest, ANewLineStandsWhereItsTypeDoes) {
  editor->createStrumWithUI();
  auto screen = dialog<CharterStrumlineScreen>();
  screen->typeDropdown->setOption(1);
  // The dialog moves the line to the usual place of its new type as long as nobody changed the
  // position. After 0.6 was entered, another type leaves it alone.
  EXPECT_EQ(screen->hudXStepper->value, 0.75);
  screen->hudXStepper->value = 0.6;
  screen->typeDropdown->setOption(0);
  EXPECT_EQ(screen->hudXStepper->value, 0.6) << "somebody chose that";
}

TEST_F(ChartEditorDialogsTest, EventsChangeOnlyWhereSomebodyChangedThem) {
  // The tests below keep this reference through saving and undoing, so the same marker has to be
  // kept and not replaced by a new one.
  auto marker = editor->eventsGroup->members[0].as<CharterEvent>();
  auto text = [&] {
    std::string all;
    for (const ChartEvent& event : marker->events)
      all += event.name().str() + Json::stringify(event["params"_s]).str() + " ";
    return all;
  };
  const std::string before = "BPM Change[147.523] Nobody Knows[1,\"two\",null] ";
  auto openScreen = [&] {
    editor->openSubState(make<CharterEventScreen>(marker->step, marker));
    return dialog<CharterEventScreen>();
  };
  auto rows = [](const Ref<CharterEventScreen>& screen) { return screen->eventsList->buttons->members; };
  ASSERT_EQ(text(), before);

  Ref<CharterEventScreen> screen = openScreen();
  EXPECT_EQ(screen->eventName->text, "BPM Change"_s);
  EXPECT_EQ(screen->paramsFields[0].as<ui::UINumericStepper>()->label->text, "147.523"_s);
  EXPECT_EQ(rows(screen)[1].as<EventButton>()->alpha, 1);
  // Hits the row 15 to the right and 20 down from its corner, which selects it. The row that isn't
  // selected is dimmed to 0.25 from then on.
  clickOn(rows(screen)[1].as<EventButton>(), 30, 40);
  EXPECT_EQ(screen->eventName->text, "Nobody Knows"_s);
  EXPECT_EQ(rows(screen)[0].as<EventButton>()->alpha, 0.25);
  clickOn(screen->saveButton);
  EXPECT_EQ(text(), before);
  // Saving counts as a step even if nothing was changed, so it is undone before the next part.
  EXPECT_TRUE(editor->undos->unsaved);
  editor->_edit_undo();

  screen = openScreen();
  typeInto(screen->paramsFields[0].as<ui::UITextBox>(), "150.25");
  // Leaving a row stores the typed value in the screen's own copy of the events. Closing throws
  // that copy away, and the marker must not have seen the 150.25.
  clickOn(rows(screen)[1].as<EventButton>(), 30, 40);  // takes it over
  clickOn(screen->closeButton);
  EXPECT_EQ(text(), before);

  screen = openScreen();
  typeInto(screen->paramsFields[0].as<ui::UITextBox>(), "150.25");
  clickOn(rows(screen)[1].as<EventButton>()->deleteButton);  // another one: what was typed stays
  clickOn(screen->saveButton);
  EXPECT_EQ(text(), "BPM Change[150.25] ");
  editor->_edit_undo();
  EXPECT_EQ(text(), before);
  editor->_edit_redo();
  EXPECT_EQ(text(), "BPM Change[150.25] ");

  screen = openScreen();
  // The last event goes, and the marker leaves the chart with it. Undoing has to give the marker
  // its event back.
  clickOn(rows(screen)[0].as<EventButton>()->deleteButton);
  clickOn(screen->saveButton);
  EXPECT_EQ(editor->eventsGroup->members.indexOf(marker), -1);
  editor->_edit_undo();
  EXPECT_EQ(text(), "BPM Change[150.25] ");
}

TEST_F(ChartEditorDialogsTest, NewEventsBeginWithTheUsualValues) {
  const int count = editor->eventsGroup->members.length();
  editor->openSubState(make<CharterEventScreen>(4));
  auto screen = dialog<CharterEventScreen>();
  clickOn(screen->eventsList->addButton);
  auto picker = dialog<CharterEventTypeSelection>();
  ASSERT_TRUE(picker);
  // The picker has its buttons in the order of eventsList, so the index of the name finds the
  // button.
  clickOn(picker->buttons[backend::chart::EventsData::eventsList.indexOf("Camera Flash"_s)]);
  EXPECT_EQ(top().get(), screen.get());
  clickOn(screen->saveButton);
  ASSERT_EQ(editor->eventsGroup->members.length(), count + 1);
  // The new marker stands first, since its time is before the 1000 of the other. At 120 beats per
  // minute a beat takes 60000 / 120 = 500 ms, and step 4 is the start of the second beat.
  const ChartEvent event = editor->eventsGroup->members[0].as<CharterEvent>()->events[0];
  EXPECT_EQ(Json::stringify(event), R"({"time":500,"params":[false,-1,4,"camHUD"],"name":"Camera Flash"})"_s);
  editor->_edit_undo();
  frames(2);
  EXPECT_EQ(editor->eventsGroup->members.length(), count);
}

TEST_F(ChartEditorDialogsTest, ChartDataCanBeUndone) {
  editor->chart_edit_data();
  auto screen = dialog<ChartDataScreen>();
  typeInto(screen->scrollSpeedStepper, "12");
  clickOn(screen->saveButton);
  // The stepper stops at 10, so the 12 that was typed is not what gets saved.
  EXPECT_EQ(PlayState::SONG.scrollSpeed(), 10);
  editor->_edit_undo();
  EXPECT_EQ(PlayState::SONG.scrollSpeed(), 1.5);
}

TEST_F(ChartEditorDialogsTest, DialogsEditTheOpenChartWhateverScriptsLoad) {
  // Replaces PlayState::SONG behind the editor's back, as a script might. The dialogs have to go
  // on with the editor's own chart, or they would show and change the tutorial.
  PlayState::loadSong("tutorial");
  editor->chart_edit_data();
  auto data = dialog<ChartDataScreen>();
  typeInto(data->scrollSpeedStepper, "3");
  clickOn(data->saveButton);
  EXPECT_EQ(editor->chart->scrollSpeed(), 3);
  editor->chart_edit_metadata();
  auto meta = dialog<CharterMetaDataScreen>();
  typeInto(meta->bpmStepper, "90");
  clickOn(meta->saveButton);
  EXPECT_EQ(editor->chart->meta().bpm(), 90);
  editor->editStrumline(editor->strumLines->at(0)->strumLine);
  // This line has no speed of its own, so the dialog shows the chart's, which is the 3 that was
  // saved above.
  EXPECT_EQ(dialog<CharterStrumlineScreen>()->scrollSpeedStepper->value, 3);
}

}  // namespace
}  // namespace jivo::editors::charter
