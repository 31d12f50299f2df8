// Charts: what is read, what is kept, and what other layouts become.
#include "jivo/backend/chart/Chart.h"

#include <cmath>

#include "jivo/Assets.h"
#include "jivo/backend/chart/EventsData.h"
#include "jivo/backend/chart/HalvernParser.h"
#include "jivo/backend/chart/JVOLegacyParser.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "runtime/Json.h"
#include "runtime/Trace.h"

namespace jivo::backend::chart {
namespace {

using assets::Paths;
using system::Conductor;

// The game's own files in base/, a mod's in mod/.
class ChartTest : public AssetsTest {
 protected:
  // The mod's library comes first in the tree, so its files hide those of the same name in base/,
  // while only base/ is listed as the game's own. Registering the proxy as "default" sends
  // ordinary asset lookups through the same tree.
  ChartTest() {
    auto tree = make<assets::AssetsLibraryList>();
    tree->libraries = Array<Ref<lime::utils::AssetLibrary>>{library("mod"), library("base")};
    tree->__defaultLibraries = Array<Ref<lime::utils::AssetLibrary>>{tree->libraries[1]};
    Paths::assetsTree = tree;
    auto everything = make<openfl::utils::AssetLibrary>();
    everything->__proxy = tree;
    openfl::utils::Assets::registerLibrary("default", everything);
  }
  // Event lists, asset tree and conductor are static. Without this, the events of one test and its
  // tempo would still be there in the next.
  ~ChartTest() override {
    EventsData::eventsList = EventsData::defaultEventsList.copy();
    EventsData::eventsParams = EventsData::defaultEventsParams.copy();
    Paths::assetsTree = nullptr;
    Conductor::reset();
  }
  // The folder is created first, so that a test without any mod files still has a library to
  // search. The prefix makes base/songs/x answer to assets/songs/x.
  Ref<lime::utils::AssetLibrary> library(const char* name) {
    std::filesystem::create_directories(folder / name);
    auto files = make<assets::ModsFolderLibrary>((folder / name).string(), name);
    files->prefix = "assets/";
    return files;
  }
  // What "action" logs, without times and colours.
  template <class Action>
  std::string logged(Action action) {
    // Capturing has to start before the action and is ended by fetching the text, so calls to this
    // function can't be nested.
    testing::internal::CaptureStdout();
    action();
    return testing::internal::GetCapturedStdout();
  }
};

int count(const std::string& text, std::string_view part) {
  int found = 0;
  // The search goes on one character after each hit, so overlapping hits count too: "aa" is found
  // twice in "aaa".
  for (size_t at = text.find(part); at != text.npos; at = text.find(part, at + 1)) ++found;
  return found;
}
String json(const Value& value) { return Json::stringify(value); }
Value parsed(const char* text) { return utils::CoolUtil::parseJsonString(text); }

TEST_F(ChartTest, KeepsAllThatAFileHolds) {
  // The file mixes known fields with unknown ones at every depth. Its events use the numbered
  // layout, where type 2 is a tempo change and 7 means nothing.
  write("base/songs/my song/charts/hard.json",
        R"({"vantorChart": 1, "stage": "roof", "scrollSpeed": 2.5, "mine": {"a": [1, 1.0, 0.5]},
    "noteTypes": ["Ghost"], "nothing": null, "strumLines": [{"characters": ["dad"], "type": 0, "glow": 3,
    "notes": [{"time": 100, "id": 2, "type": 1, "sLen": 0.5, "spin": true}]}, {"type": 1, "notes": []}],
    "events": [{"time": 5, "type": 2, "params": [120]}, {"time": 6, "type": 7, "params": []}],
    "meta": {"name": "Other", "bpm": 150, "tag": "x", "icon": null}})");
  write("base/songs/my song/meta.json", R"({"name": "Song", "color": "#102030", "artist": "me"})");
  write("base/songs/my song/events.json", R"({"events": [null, {"time": 1, "name": "Shared", "params": []}, 7]})");

  // The difficulty is asked for in capitals and the song with other capitals than its folder has;
  // both must still be found.
  ChartData chart = Chart::parse("My Song", "HARD");
  // Events of the shared file follow those of the chart, and entries that aren't objects are
  // dropped. An unknown number leaves an event without a name, but doesn't remove it.
  EXPECT_EQ(json(chart["events"]),
            R"([{"time":5,"params":[120],"name":"BPM Change"},{"time":6,"params":[],"name":null},)"
            R"({"time":1,"name":"Shared","params":[]}])");
  ChartMetaData meta = chart.meta();
  EXPECT_EQ(meta.name(), "My Song") << "other names would lead to other folders";
  EXPECT_EQ(meta.displayName(), "Song");
  // The chart's own tempo counts, while the display name and the colour come from meta.json. A
  // null icon is as good as none and gives the default.
  EXPECT_EQ(meta.bpm(), 150);
  EXPECT_EQ(meta.icon(), "face");
  EXPECT_EQ(meta.parsedColor(), static_cast<int>(0xFF102030));
  EXPECT_EQ(json(meta["difficulties"]), R"(["HARD"])");
  // 1.0 stays a float in memory, although it is written as 1 further down.
  EXPECT_TRUE(chart.get<Record>("mine").get<Array<Value>>("a")[1].isFloat());
  EXPECT_FALSE(chart.has("fromMods"));
  EXPECT_EQ(chart.strumLines()[1].position(), "boyfriend");
  EXPECT_EQ(chart.strumLines()[1].strumLinePos(), 0.75);

  const String before = json(chart);
  const std::string song = (folder / "base/songs/my song").string();
  ChartData written;
  // False means that nothing failed. The difficulty is trimmed to find its file name, and what was
  // written comes back in the last argument.
  EXPECT_FALSE(Chart::save(song, chart, " hard ", {}, written));
  // Filtering for the file has to work on a copy: an editor goes on using this chart after saving
  // it.
  EXPECT_EQ(json(chart), before);
  std::string file = *files::readText(song + "/charts/hard.json");
  EXPECT_EQ(file, json(written).str());
  // Unknown fields must survive at all levels, and each exactly once, so that merging doesn't
  // double them.
  for (const char* kept :
       {R"("mine":{"a":[1,1,0.5]})", R"("glow":3)", R"("spin":true)", R"("tag":"x")", R"("artist":"me")"})
    EXPECT_EQ(count(file, kept), 1) << kept << " in " << file;
  // A value derived on loading, a null, and the mark of where the song was found have no place in
  // the file.
  for (const char* left : {"parsedColor", "nothing", "fromMods"}) EXPECT_EQ(count(file, left), 0) << left;
  EXPECT_EQ(count(*files::readText(song + "/meta.json"), "Other"), 0);  // it was there already

  // With events.json gone nothing is added to the chart's own events, so a second reading can be
  // compared with what was written.
  std::filesystem::remove(song + "/events.json");
  files::invalidateCache();
  ChartData again = Chart::parse("My Song", "hard");
  // The metadata gets derived fields when it is read, such as the parsed colour, and would never
  // match the written one.
  again.remove("meta"_s);
  written.remove("meta"_s);
  EXPECT_EQ(json(again), json(written));
}

TEST_F(ChartTest, WritesWhatTheSettingsSay) {
  ChartData chart =
      parsed(R"({"stage": null, "events": [], "meta": {"name": "a", "parsedColor": 1}, "fromMods": true})")
          .to<ChartData>();
  const std::string song = (folder / "song").string();
  // Two of the settings are deliberately not booleans, and the folder replaces the usual "charts".
  Record settings{{"saveMetaInChart", false}, {"saveEventsInChart", "true"}, {"prettyPrint", 1}, {"folder", "old"}};
  EXPECT_EQ(json(Chart::save(song, chart, nullptr, settings)), "{}");
  // Without a difficulty the name is normal. A null stage and an empty event list aren't worth
  // writing, which leaves an empty object.
  EXPECT_EQ(*files::readText(song + "/old/normal.json"), "{}");
  EXPECT_EQ(*files::readText(song + "/meta.json"), "{\n\t\"name\": \"a\"\n}");
  EXPECT_EQ(json(Chart::filterChartForSaving(chart)), "{}");

  // Neither a full disk nor a name that leaves the folder may count as saved.
  std::filesystem::create_directories(song + "/charts/hard.json");
  // Here true stands for failure, the opposite of the successful save in the test before.
  ChartData written;
  // A folder has been created where the file should go, so writing can't succeed.
  EXPECT_TRUE(Chart::save(song, chart, "hard", {}, written));
  // From song/charts, two steps up would put the file beside the song's folder, which is where the
  // next line looks.
  EXPECT_TRUE(Chart::save(song, chart, "../../out", {}, written));
  EXPECT_FALSE(std::filesystem::exists(folder / "out.json"));
}

TEST_F(ChartTest, FindsDifficultiesWhereTheSongIs) {
  // Endings are compared without regard to case, so normal.JSON counts, while notes.txt doesn't.
  for (const char* name : {"hard.json", "Easy.json", "normal.JSON", "notes.txt"})
    write("base/songs/own/charts/" + std::string(name), "{}");
  for (const char* name : {"easy.json", "hard.json", "erect.json", "normal.json"})
    write("mod/songs/theirs/charts/" + std::string(name), "{}");
  // The mod has a folder for the same song. Its chart must not slip into the list of the game's
  // own version.
  write("mod/songs/own/charts/erect.json", "{}");
  // Damaged on purpose: it is tried first for this difficulty, reported once, and then meta.json
  // takes over.
  write("base/songs/own/meta-hard.json", "{");
  write("base/songs/own/meta.json", R"({"bpm": null, "parsedColor": 7, "color": 9})");

  ChartMetaData own;
  std::string log = logged([&] { own = Chart::loadChartMeta("Own", "Hard"); });
  EXPECT_EQ(count(log, "Failed to load song metadata for Own (assets/songs/own/meta-hard.json): "), 1) << log;
  // Easy, normal and hard on their own come in the order players expect. As soon as another
  // difficulty is among them, as in the mod's song, the list is alphabetical.
  EXPECT_EQ(json(own["difficulties"]), R"(["EASY","NORMAL","HARD"])");
  // A colour that was already parsed is kept, instead of being worked out again from 9.
  EXPECT_EQ(own["parsedColor"], Value(7));
  // A null that the file itself contains stays null; the default of 100 is for a field that isn't
  // there, as for the unknown song at the end.
  EXPECT_TRUE(own["bpm"].isNull());
  EXPECT_EQ(json(Chart::loadChartMeta("theirs")["difficulties"]), R"(["EASY","ERECT","HARD","NORMAL"])");
  std::filesystem::remove(folder / "base/songs/own/meta.json");
  std::filesystem::remove(folder / "base/songs/own/meta-hard.json");
  files::invalidateCache();
  EXPECT_EQ(json(Chart::loadChartMeta("own", "normal")["difficulties"]), R"(["EASY","NORMAL","HARD"])");
  // The last argument asks for the mod's version, and there only erect exists.
  EXPECT_EQ(json(Chart::loadChartMeta("own", "normal", true)["difficulties"]), R"(["ERECT"])");
  EXPECT_EQ(Chart::loadChartMeta("nobody's")["bpm"], Value(100));
}

TEST_F(ChartTest, NamesThatLeadNowhereAreNone) {
  // Blank difficulties are dropped, and the one usable name is kept as it was written, not in
  // capitals.
  write("base/songs/tune/meta.json", R"({"name": "TUNE", "difficulties": ["", " ", "easy"]})");
  EXPECT_EQ(json(Chart::loadChartMeta("tune")["difficulties"]), R"(["easy"])");
  EXPECT_EQ(Chart::loadChartMeta("tune").name(), "TUNE") << "the same folder";
  // This name would lead to another folder, so only the display name may use it. The list is left
  // without a usable entry, and the folder's charts are counted instead.
  write("base/songs/tune/meta.json", R"({"name": "Tune 2", "difficulties": [""]})");
  write("base/songs/tune/charts/hard.json", "{}");
  EXPECT_EQ(json(Chart::loadChartMeta("tune")["difficulties"]), R"(["HARD"])");
  EXPECT_EQ(Chart::loadChartMeta("tune").name(), "tune");
  EXPECT_EQ(Chart::loadChartMeta("tune").displayName(), "Tune 2");
  EXPECT_EQ(json(Chart::parse(nullptr)["strumLines"]), "[]");
}

// Of a chart and the events that all difficulties share, one file is written first.
TEST_F(ChartTest, EventsOnTheirWayBetweenTwoFilesAreHeardOnce) {
  // The time is the same for all, so two events differ by name alone.
  const auto event = [](const char* name) { return R"({"time":1,"name":")" + std::string(name) + R"("})"; };
  const std::string chart = R"({"vantorChart": true, "events": [], "sharedEvents": {"before": )",
                    file = "base/songs/on/events.json";
  // If the shared file still equals "before", the chart was saved and the file wasn't, so "after"
  // is the newer state. If it holds anything else, it was written later and wins. A null "before"
  // stands for a file that didn't exist, and a missing file matches it.
  struct {
    std::string before, file, heard;
  } cases[] = {
      {"[" + event("old") + "]", "[" + event("old") + "]", "[" + event("new") + "]"},
      {"[" + event("old") + "]", "[" + event("new") + "]", "[" + event("new") + "]"},
      {"[" + event("old") + "]", "[" + event("later") + "]", "[" + event("later") + "]"},
      {"null", "", "[" + event("new") + "]"},
  };
  for (const auto& c : cases) {
    write("base/songs/on/charts/normal.json", chart + c.before + R"(, "after": [)" + event("new") + "]}}");
    // Each row starts without the shared file, since the last one has none and must not find that
    // of the row before.
    std::filesystem::remove(folder / file);
    if (!c.file.empty()) write(file, R"({"events": )" + c.file + "}");
    files::invalidateCache();
    const ChartData read = Chart::parse("on");
    EXPECT_EQ(json(read["events"]), c.heard) << c.file;
    EXPECT_FALSE(read.has("sharedEvents"));
  }
}

TEST_F(ChartTest, DamagedChartsAreOneLineInTheLog) {
  // Each row is a chart that can't be read at all or only in part. A marker given as text doesn't
  // count as one, and note ids beyond what a lane can be, such as 2147483647 or -1e300, cost only
  // that note.
  struct {
    const char *text, *line, *lines;
  } cases[] = {
      {nullptr, R"(Chart for song Bad (normal) at "assets/songs/bad/charts/normal.json" was not found.)", "[]"},
      {"{\"vantorChart\": true,", "Could not parse chart for song Bad (normal): ", "[]"},
      {R"({"song": null})", "Could not parse chart for song Bad (normal): ", "[]"},
      {"[1, 2]", "Could not parse chart for song Bad (normal): ", "[]"},
      {R"({"vantorChart": "true", "strumLines": []})", "Could not parse chart for song Bad (normal): ", "[]"},
      {R"({"song": {"notes": 5}})", "Could not parse chart for song Bad (normal): ", "[]"},
      {R"({"vantorChart": true, "strumLines": {}})", "strumLines", "[]"},
      {R"({"vantorChart": true, "strumLines": [{"notes": [null, {"time": 1}, 7]}, null]})", "2 of 3 notes",
       R"([{"notes":[{"time":1}]},null])"},
      {R"({"vantorChart": true, "strumLines": [{"notes": [{"id": 2147483647}, {"id": 17}, {"id": -1e300}]}]})",
       "2 of 3 notes", R"([{"notes":[{"id":17}]}])"},
  };
  for (auto& c : cases) {
    // The row without a text has to stay first, because nothing deletes the file that later rows
    // write.
    if (c.text) write("base/songs/bad/charts/normal.json", c.text);
    ChartData chart;
    std::string log = logged([&] { chart = Chart::parse("Bad", nullptr); });
    EXPECT_EQ(count(log, c.line), 1) << log;
    // One line per chart, however many notes are dropped: a song with thousands of bad ones would
    // otherwise flood the log.
    EXPECT_EQ(count(log, "\n"), 1) << log;
    EXPECT_EQ(json(chart["strumLines"]), c.lines);
    // Even a chart that failed comes back with usable defaults, so callers needn't test for
    // missing fields.
    EXPECT_EQ(json(chart["noteTypes"]), "[]");
    EXPECT_EQ(chart.stage(), "stage");
    EXPECT_EQ(chart.scrollSpeed(), 2);
  }
}

TEST_F(ChartTest, VoicesAreThoseOfAllOrOfEachLine) {
  auto voices = [](const char* text) {
    return Chart::sharedVoices(parsed(text).to<ChartData>(), "Song", "hard").str();
  };
  // The first chart has a line with voices of its own, the second has none.
  const char *own = R"({"strumLines": [{}, null, {"vocalsSuffix": "-dad"}]})", *none = R"({"strumLines": [{}]})";
  const std::string shared = "assets/songs/song/song/Voices.ogg";
  // The shared file doesn't exist yet. Lines with their own voices can do without it; for the
  // others the path is returned all the same, so that its absence gets noticed.
  EXPECT_EQ(voices(own), "");
  EXPECT_EQ(voices(none), shared) << "what is missing is missed";
  EXPECT_EQ(voices(R"({"meta": {"needsVoices": false}})"), "");
  // Once the file exists it is played as well, even beside the voices of a line.
  write("base/songs/song/song/Voices.ogg", "");
  EXPECT_EQ(voices(own), shared);
}

TEST_F(ChartTest, NumbersNoteTypes) {
  ChartData chart = parsed(R"({"noteTypes": ["Ghost", "Spooky"]})").to<ChartData>();
  // Number 0 is the default note and isn't in the list, so names count from 1. The default name is
  // recognised after trimming, but other names are compared exactly: " Spooky" becomes a third
  // type.
  EXPECT_EQ(Chart::addNoteType(chart, " Default Note "), 0);
  EXPECT_EQ(Chart::addNoteType(chart, "  "), 0);
  EXPECT_EQ(Chart::addNoteType(chart, nullptr), 0);
  EXPECT_EQ(Chart::addNoteType(chart, "Spooky"), 2);
  EXPECT_EQ(Chart::addNoteType(chart, " Spooky"), 3);
  EXPECT_EQ(json(chart), R"({"noteTypes":["Ghost","Spooky"," Spooky"]})");
}

// ---- other layouts

ChartData prepared() {
  return parsed(R"({"strumLines": [], "noteTypes": [], "events": [], "meta": {"name": null}, "stage": "stage",
    "scrollSpeed": 2})")
      .to<ChartData>();
}
// The parser fills a chart that already has its lists and default values, as it would get one from
// the loader.
ChartData converted(const Value& data) {
  ChartData chart = prepared();
  JVOLegacyParser::parse(data, chart);
  return chart;
}
// Each note as "line:time,lane,length,type".
std::string notesOf(const ChartData& chart) {
  std::vector<std::string> notes;
  int line = 0;
  for (const ChartStrumLine& strums : chart.strumLines()) {
    for (const ChartNote& note : strums.notes())
      notes.push_back(std::to_string(line) + ":" + std::to_string(std::lround(note.time())) + "," +
                      std::to_string(note.id()) + "," + std::to_string(std::lround(note.sLen())) + "," +
                      std::to_string(note.type()));
    ++line;
  }
  // Sorted as text, so the order in which a parser adds notes doesn't matter. It also puts 2400
  // before 600, which the expected texts follow.
  std::sort(notes.begin(), notes.end());
  std::string all;
  for (const std::string& note : notes) all += note + " ";
  return all;
}

TEST_F(ChartTest, ChartsInSectionsComeBackAsTheyWent) {
  struct {
    const char *text, *notes, *events;
  } cases[] = {
      // A tempo change, a hold, both singers.
      {R"({"song": {"song": "a", "bpm": 100, "speed": 1.5, "player1": "bf", "player2": "dad", "notes": [
         {"mustHitSection": false, "sectionNotes": [[0, 0, 0], [600, 5, 250]]},
         {"mustHitSection": true, "changeBPM": true, "bpm": 200, "sectionNotes": [[2400, 1, 300.5], [2700, 6, 0]]},
         {"mustHitSection": true, "sectionNotes": [[3600, 3, 0]]}, {"mustHitSection": false, "sectionNotes": [[4800, 3, 0]]}]}})",
       "0:0,0,0,0 0:2700,2,0,0 0:4800,3,0,0 1:2400,1,301,0 1:3600,3,0,0 1:600,1,250,0 ",
       R"([{"time":2400,"name":"Camera Movement","params":[1]},{"time":2400,"name":"BPM Change","params":[200]},)"
       R"({"time":4800,"name":"Camera Movement","params":[0]}])"},
      // The song stands alone; types by number and by name; null and unknown sections.
      {R"({"song": "b", "bpm": 120.5, "notes": [null, {"altAnim": true, "mustHitSection": 1, "sectionNotes": [
         [2000.25, 2, 0, 2], [2100, 2, 0, "Mine"], [2200, -1, 0], [2300, 13, 0], null]}, {"mustHitSection": 1, "sectionNotes": [[4500, 0, 1]]}],
         "noteTypes": ["One", "Two"], "gfVersion": "none", "player1": "me", "player2": "you"})",
       "0:2300,1,0,1 1:2000,2,0,1 1:2100,2,0,2 1:4500,0,1,0 ",
       R"([{"time":1991.70124481328,"name":"Camera Movement","params":[1]},)"
       R"({"time":1991.70124481328,"name":"Alt Animation Toggle","params":[true,false,0]},)"
       R"({"time":3983.40248962656,"name":"Alt Animation Toggle","params":[false,false,0]}])"},
      // No tempo at all, and one that is none.
      {R"({"song": {"player2": "gf-tutorial", "notes": [{"mustHitSection": true, "changeBPM": true, "bpm": 0,
         "sectionNotes": [[10, 4, 100]]}, {"mustHitSection": false, "sectionNotes": [[2500, 4, 100]]}, {"sectionNotes": {}}]}})",
       "0:10,0,100,0 1:2500,0,100,0 ",
       R"([{"time":0,"name":"Camera Movement","params":[1]},{"time":2400,"name":"Camera Movement","params":[0]}])"},
  };
  for (auto& c : cases) {
    ChartData chart = converted(parsed(c.text));
    EXPECT_EQ(notesOf(chart), c.notes);
    EXPECT_EQ(json(chart["events"]), c.events);
    // The conductor has to know this song's tempo changes before the chart is encoded into
    // sections.
    Conductor::setupSong(chart);
    // Without types, which this layout can't hold.
    ChartData back = converted(parsed(json(JVOLegacyParser::encode(chart)).c_str()));
    // The notes are shared with the chart, so setting the type on the loop's copy changes the
    // chart that is compared next.
    for (const ChartStrumLine& line : chart.strumLines())
      for (ChartNote note : line.notes()) note.set("type", 0);
    EXPECT_EQ(notesOf(back), notesOf(chart));
    EXPECT_EQ(json(back["events"]), json(chart["events"]));
  }

  // Times are rounded to 0.001 ms. Here the second measure begins at 1655.1724 ms.
  const ChartData rounded =
      parsed(R"({"meta": {"bpm": 145}, "strumLines": [{"notes": [{"time": 1655.172}]}]})").to<ChartData>();
  Conductor::setupSong(rounded);
  const Record song = JVOLegacyParser::encode(rounded).get<Record>("song");
  const Array<Record> sections = song.get<Array<Record>>("notes");
  // A measure at 145 BPM takes 240000 / 145 = 1655.1724 ms, so the rounded note lies 0.0004 ms too
  // early. It must still open the second section and not close the first.
  ASSERT_EQ(sections.length(), 2);
  EXPECT_EQ(sections[1].get<Array<Value>>("sectionNotes").length(), 1);
}

// The same with what the other engine adds: its events, names of types, the third singer and the stage.
TEST_F(ChartTest, ChartsOfTheOtherEngineComeBackAsTheyWent) {
  // The second chart has notes at 2572.3 and 2572.35 around the section border at 240000 / 93.3 =
  // 2572.347 ms. The third changes its tempo in the very first section, and has two long notes at
  // the same moment on both sides.
  const char* cases[] = {
      R"({"song": {"song": "a", "bpm": 150, "speed": 2.2, "stage": "roof", "gfVersion": "nene", "events": [], "notes": [
         {"sectionBeats": 4, "mustHitSection": true, "sectionNotes": [[0, 0, 0, ""], [400, 4, 700.5, "Ghost"]]},
         {"sectionBeats": 4, "mustHitSection": false, "changeBPM": true, "bpm": 75, "sectionNotes": [[1600, 7, 0, "Hurt"]]},
         {"sectionBeats": 4, "mustHitSection": false, "sectionNotes": [[4800, 2, 400, "Ghost"]]}]}})",
      R"({"song": {"song": "b", "bpm": 93.3, "notes": [{"sectionNotes": [[2572.3, 6, 1286.1, "Hey!"], [0, 1, 100]]},
         {"mustHitSection": true, "sectionNotes": [[2572.35, 6, 0, "Hey!"], [2573, 1, 80, "No"]]}]}})",
      R"({"song": {"song": "c", "bpm": 180, "speed": 3, "notes": [{"mustHitSection": true, "changeBPM": true, "bpm": 90,
         "sectionNotes": [[10, 3, 2000], [10, 7, 2000]]}, {"mustHitSection": true, "sectionNotes": [[2700, 0, 0]]}]}})",
  };
  for (const char* text : cases) {
    // One chart comes from the text and the other from its encoding, and both start from the same
    // prepared state.
    ChartData chart = prepared(), back = prepared();
    HalvernParser::parse(parsed(text), chart);
    // Two empty charts would also be equal. Every note ends in one space, so this makes sure that
    // there are at least three.
    ASSERT_GE(count(notesOf(chart), " "), 3);
    Conductor::setupSong(chart);
    HalvernParser::parse(parsed(json(HalvernParser::encode(chart)).c_str()), back);
    EXPECT_EQ(notesOf(back), notesOf(chart));
    for (const char* key : {"events", "noteTypes", "stage", "scrollSpeed"})
      EXPECT_EQ(json(back[key]), json(chart[key]));
    // The third line is the singer named by gfVersion, whom the notes alone wouldn't show.
    EXPECT_EQ(back.strumLines()[2].characters()[0], chart.strumLines()[2].characters()[0]);
  }
}

TEST_F(ChartTest, EventsOfTheOtherEngineAreTwoTexts) {
  ChartData chart =
      parsed(R"({"scrollSpeed": 2, "stage": "roof", "noteTypes": ["One", "Two"], "meta": {"bpm": 120}, "strumLines": [
    {"type": 0, "characters": ["opp"], "notes": [{"time": 0, "id": 1, "type": 2}, {"time": 1, "id": 0, "type": 3}]},
    {"type": 1, "notes": [{"time": 2, "id": 2147483647, "type": -2147483648}]}, {"type": 2, "notes": []}],
    "events": [
      {"time": 1, "name": "Add Camera Zoom", "params": [0.015, "camGame"]}, {"time": 1, "name": "Camera Movement", "params": [9]},
      {"time": 1, "name": "Add Camera Zoom", "params": [0.03, "camHUD"]},
      {"time": 2, "name": "Play Animation", "params": [2, "hey", true]}, {"time": 3, "name": "Play Animation", "params": [7, "hey"]},
      {"time": 4, "name": "Scroll Speed Change", "params": [false, 3, 8]}, {"time": 5, "name": "Scroll Speed Change", "params": [true, 3, 8]},
      {"time": 6, "name": "VScript Call", "params": ["myFunc", "1,2"]}, {"time": 7, "name": "Five", "params": [1, true, null, 4.5, "x"]},
      {"time": 8, "name": "None"}]})")
          .to<ChartData>();
  Conductor::setupSong(chart);
  Record song = HalvernParser::encode(chart).get<Record>("song");
  // Events at the same time share one entry. A zoom goes into the first text for the game camera
  // and into the second for the HUD. Scroll speed becomes a factor, 3 / 2 = 1.5, and 8 steps of
  // 125 ms become 1 second. Unknown events with more than two parameters are split, the first
  // three joined in one text and the rest in the other.
  EXPECT_EQ(
      json(song["events"]),
      R"([[1,[["Add Camera Zoom","0.015","0"],["Add Camera Zoom","0","0.03"]]],[2,[["Play Animation","hey","gf"]]],)"
      R"([3,[["Play Animation","hey","null"]]],[4,[["Change Scroll Speed","1.5","0"]]],)"
      R"([5,[["Change Scroll Speed","1.5","1"]]],[6,[["VScript Call","myFunc","1,2"]]],)"
      R"([7,[["Five","1,true,null","4.5,x"]]],[8,[["None","",""]]]])");
  // A type without a name gives null. The largest lane stays as it is, since adding the other
  // side's 4 would overflow.
  EXPECT_EQ(
      json(song["notes"]),
      R"([{"lengthInSteps":16,"altAnim":false,"sectionNotes":[[0,1,0,"Two"],[1,0,0,null],[2,2147483647,0,null]],"bpm":120,)"
      R"("changeBPM":false,"mustHitSection":false,"sectionBeats":4}])");
  // The player's line names no characters and the third line none either, so both get the usual
  // ones.
  EXPECT_EQ(json(Array<Value>{song["player1"], song["player2"], song["gfVersion"], song["stage"]}),
            R"(["bf","opp","gf","roof"])");
}

// ---- kinds of events

TEST_F(ChartTest, ModsDefineEvents) {
  EXPECT_EQ(EventsData::eventsList.length(), 9);
  EXPECT_EQ(EventsData::getEventParams("Camera Flash").length(), 4);
  // The parameter types contain a parenthesis followed by a quote, which would end a plain raw
  // string; hence the j in the delimiter.
  write("mod/data/events/Shake.json", R"j({"params": [ // comments are allowed
    {"name": "Power", "type": "Float(0, 5, 0.1, 1)", "defaultValue": 1}, {"name": "Broken", "type": "Int("},
    {"name": "Wrong", "type": "Int"}, {"name": "Which", "type": "DropDown('a', 2)"}, {"type": "DropDown()"}]})j");
  // A file with the name of a built-in event replaces its parameters, here with none.
  write("mod/data/events/Camera Flash.json", "{}");
  write("mod/data/events/Bad.json", "{");
  // A blank file and one with its ending in capitals define no event, whereas the damaged Bad.json
  // still gives its name to the list.
  write("mod/data/events/Empty.json", " \n");
  write("mod/data/events/Upper.JSON", "{}");
  // A pack holds a script's file name, its code and the description of its parameters, with a
  // marker between them. The event is named after the script, without the ending.
  write("base/data/events/packed.pack",
        "Rain.hx________PACKSEP________trace(1);________PACKSEP________"
        R"({"params": [{"name": "Wet", "type": "Bool"}]})");
  std::string log = logged([] { EventsData::reloadEvents(); });
  for (const char* line : {"Error parsing event param Broken - Shake: ", "Error parsing event param Wrong - Shake: ",
                           "Error parsing file data/events/Bad.json: "})
    EXPECT_EQ(count(log, line), 1) << log;
  // Past the nine built-in events the mod's come before those of the game, and Camera Flash is
  // listed again although it was there already.
  EXPECT_EQ(json(EventsData::eventsList.slice(9)), R"(["Bad","Camera Flash","Shake","Rain"])");
  EXPECT_EQ(EventsData::getEventParams("Camera Flash").length(), 0);
  EXPECT_EQ(EventsData::getEventParams("Bad").length(), 0);
  EXPECT_EQ(EventsData::getEventParams("Rain")[0].type(), EventParamType::TBool());
  Array<EventParamInfo> shake = EventsData::getEventParams("Shake");
  // The two parameters that can't be read stay as nulls, so the ones after them keep their
  // positions and still match the values stored in charts.
  EXPECT_EQ(
      Value(shake).toString(),
      "[{name: Power, type: TFloat(0,5,0.1,1), defValue: 1},null,null,"
      "{name: Which, type: TDropDown([a,2]), defValue: null},{name: null, type: TDropDown([null]), defValue: null}]");
  std::filesystem::remove_all(folder / "mod");
  files::invalidateCache();
  EventsData::reloadEvents();
  // Reloading starts again from the built-in nine and finds only Rain, so nothing of the removed
  // mod is left over.
  EXPECT_EQ(EventsData::eventsList.length(), 10);
  EXPECT_EQ(EventsData::getEventParams("Camera Flash").length(), 4);
  EXPECT_EQ(shake.length(), 5);  // a list that was handed out stays as it is
}

}  // namespace
}  // namespace jivo::backend::chart
