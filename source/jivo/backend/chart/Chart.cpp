/*
 * Reads, repairs, completes and writes the charts of songs. parse() accepts the current and the
 * legacy layout, repairs the result, then merges in the metadata from loadChartMeta() and the
 * shared events from loadEventsJson(). It returns a chart with default values even if the file is
 * missing or damaged, and records what happened in lastRead, which each call resets. save() goes
 * the other way, through filterChartForSaving(). announceEvents() connects the two: it leaves
 * events in the chart, and a later parse() finds out whether the events file has changed since.
 */
#include "jivo/backend/chart/Chart.h"

#include "jivo/backend/assets/AssetPathParts.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/chart/JVOLegacyParser.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DataFile.h"
#include "jivo/backend/utils/SaveFile.h"
#include "openfl/utils/Assets.h"
#include "runtime/Files.h"
#include "runtime/Json.h"
#include "runtime/StringTools.h"

namespace jivo::backend::chart {

using assets::AssetSource;
using assets::Paths;
using system::Level;
using system::Logs;
using utils::ConsoleColor;
using utils::CoolUtil;
using utils::DataFile;

namespace {

bool exists(const String& path, Null<bool> source = AssetSource::BOTH) {
  return Paths::assetsTree->existsSpecific(path, "TEXT"_s, source);
}
String fileOf(const String& song, const String& name) {
  return "assets/songs/"_s + song.toLowerCase() + "/"_s + name + ".json"_s;
}

// True for true and 1, but not for other numbers or for strings.
bool isOn(const Value& flag) { return flag.isBool() ? flag.rawBool() : flag == Value(1); }

// Old charts contain a number instead of an event's name. Returns the name for this number.
Value nameOfOldEvent(const Value& type) {
  // A type that is neither a number nor a boolean counts as 0, "Unknown". A number without a case,
  // such as 7, gives null.
  switch (type.isNumber() || type.isBool() ? type.toInt() : 0) {
    case -1: return "VScript Call"_s;
    case 0: return "Unknown"_s;
    case 1: return "Camera Movement"_s;
    case 2: return "BPM Change"_s;
    case 3: return "Alt Animation Toggle"_s;
  }
  return {};
}

// Repairs a chart and logs what was damaged. Afterwards all lists exist, and all notes and events are records.
class ChartRepair {
 public:
  void fill(const ChartData& chart) {
    // The lists must exist before records() and the loop below go through them.
    for (const String& name : {"strumLines"_s, "noteTypes"_s, "events"_s}) list(chart, name);
    CoolUtil::setFieldDefault(chart, "stage"_s, "stage"_s);
    CoolUtil::setFieldDefault(chart, "scrollSpeed"_s, 2);
    records(chart.events().as<Record>(), "events");
    for (const ChartStrumLine& line : chart.strumLines()) {
      // A null strum line is skipped but not removed, so the other lines keep their indexes.
      if (!line) continue;
      list(line, "notes"_s);
      records(line.notes().as<Record>(), "notes", hasLane);
    }
  }
  void records(Array<Record> list, const char* name, bool (*isValid)(const Record&) = nullptr) {
    // Moves the valid items forward within the list and then cuts off the rest, so the caller's
    // own list shrinks and keeps its order. For [A, null, B, C], B moves to index 1 and C to 2,
    // the list is cut to 3 items, and "1 of 4" is reported.
    int kept = 0;
    const int length = list.length();
    for (int i = 0; i < length; ++i)
      if (Record record = list[i]; record && (!isValid || isValid(record))) {
        if (kept != i) list.set(kept, record);
        ++kept;
      }
    if (kept == length) return;
    complain(Value(length - kept).toString() + " of "_s + Value(length).toString() + " "_s + name +
             " are damaged and left out"_s);
    list.resize(kept);
  }
  void report(const String& about) const {
    if (!complaint_.isNull())
      Logs::trace("Damage in the chart for song "_s + about + ": "_s + complaint_, Level::ERROR, ConsoleColor::RED);
  }

 private:
  // Rejects huge lane numbers: arrays with an item for each lane would use up the memory. Numbers above 3 are valid,
  // because scripts can add lanes to a strum line.
  static bool hasLane(const Record& note) { return std::abs(note.get<double>("id"_s)) < 1000; }
  // Joins the complaints with commas, so that report() logs one message for the whole chart.
  void complain(const String& text) { complaint_ = complaint_.isNull() ? text : complaint_ + ", "_s + text; }
  void list(Record owner, const String& name) {
    const Value& value = owner[name];
    // An empty list is fine. A missing one is added silently; only a value of another type counts
    // as damage.
    if (value.to<Array<Value>>()) return;
    if (!value.isNull()) complain(name + " is no list"_s);
    owner.set(name, Array<Value>::make());
  }
  String complaint_;
};

// Repairs the chart and converts old events. Unknown fields are kept.
void repairChart(const ChartData& chart, const String& about) {
  ChartRepair repair;
  // Must come before the loop, which reads fields of each event and needs the null entries gone.
  repair.fill(chart);
  repair.report(about);
  for (ChartEvent event : chart.events()) {
    if (!event.has("type"_s)) continue;
    const Value type = event["type"_s];
    if (!type.isNull()) event.set("name"_s, nameOfOldEvent(type));
    event.remove("type"_s);
  }
}

// Whether a difficulty's name leads out of the song's folder (path traversal). Names may come from a mod's file, so
// they aren't trusted. Subfolders are allowed.
bool leavesFolder(const String& name) {
  // Compares whole parts of the path, so "a\..\b" is found, while a name such as "v1..2" is
  // allowed.
  for (const String& part : StringTools::replace(name, "\\"_s, "/"_s).split("/"_s))
    if (part == ".."_s) return true;
  return false;
}

// Sets the song's name in the metadata to the name of its folder, because songs are found by folder: after a folder was
// renamed or copied, the old name would lead to another song. A name that differs only in letter case is kept.
void nameByFolder(ChartMetaData meta, const String& folder) {
  // In the folder "tutorial-copy", the name "Tutorial" is replaced; in the folder "tutorial", it
  // stays.
  if (!meta.name() || meta.name().toLowerCase() != folder.toLowerCase()) meta.set("name"_s, folder);
}

// Field in which announceEvents() leaves events for parse(). filterChartForSaving() keeps it, so
// it also reaches a saved chart; parse() removes it again.
const String kSharedEventsKey = "sharedEvents";

// Returns a copy of the metadata without the fields that are used only while the game runs.
Record forFile(const Record& meta) {
  if (!meta) return {};
  // Works on a copy, because the caller's metadata stays in use. loadChartMeta() computes
  // parsedColor again from "color".
  Record copy = meta.copy();
  copy.remove("parsedColor"_s);
  return copy;
}

}  // namespace

ChartData Chart::parse(const String& givenName, const String& givenDifficulty) {
  const String songName = givenName ? givenName : ""_s;
  const String difficulty = givenDifficulty.isNull() ? "normal"_s : givenDifficulty;
  const String path = Paths::chart(songName, difficulty);
  const String about = songName + " ("_s + difficulty + ")"_s;
  // Serves as the result if the file is missing or unreadable, and as the record that the legacy
  // parser fills.
  ChartData chart{{"strumLines", Array<Value>::make()},
                  {"noteTypes", Array<Value>::make()},
                  {"events", Array<Value>::make()},
                  {"meta", Record{{"name", nullptr}}},
                  {"vantorChart", true},
                  {"stage", "stage"},
                  {"scrollSpeed", 2},
                  {"fromMods", exists(path, AssetSource::MODS)}};
  lastRead = {};
  lastRead.missing = !exists(path);
  if (lastRead.missing) {
    Logs::trace("Chart for song "_s + about + " at \""_s + path + "\" was not found."_s, Level::ERROR,
                ConsoleColor::RED);
  } else {
    ChartData read = DataFile::attempt(
        "Could not parse chart for song "_s + about,
        [&]() -> ChartData {
          Value data = CoolUtil::parseJson(path);
          lastRead.damaged = data.isNull();
          if (data.isNull()) return chart;
          const ChartData own = data.to<ChartData>();
          // A chart in the current layout is used as it is. In other records, "song" or "notes"
          // marks the legacy layout; a record with neither is rejected instead of being converted
          // to an empty chart.
          if (own && isOn(own["vantorChart"_s])) return own;
          if (own && !own.has("song"_s) && !own.has("notes"_s)) throwError("It has none of the known layouts");
          JVOLegacyParser::parse(data, chart);
          return chart;
        },
        ConsoleColor::RED);
    // Without a result, the default chart stays. A chart in the current layout replaces the
    // default one completely, so repairChart() has to supply the fields that it lacks.
    lastRead.damaged |= !read;
    if (read) chart = read;
    repairChart(chart, about);
  }

  // Metadata in the chart's own file overrides the song's metadata.
  ChartMetaData meta = loadChartMeta(songName, difficulty, chart.get<Null<bool>>("fromMods"_s));
  if (Record own = chart.get<Record>("meta"_s))
    for (const String& key : own.fields())
      if (!own[key].isNull()) {
        meta.set(key, own[key]);
        // Set only if a field has a value, so the default chart's metadata, whose name is null,
        // doesn't count as the chart's own.
        lastRead.meta = own;
      }
  // Needed again, although loadChartMeta() has done it, because the chart's own metadata may have
  // brought back another name.
  nameByFolder(meta, songName);
  chart.set("meta"_s, meta);
  Array<ChartEvent> shared = loadEventsJson(songName);
  if (const Record announced = chart.get<Record>(kSharedEventsKey)) {
    chart.remove(kSharedEventsKey);
    // If the events file still has the content that announceEvents() saw, the new events haven't
    // been written yet, and "after" is used. If the content differs, the file was changed in the
    // meantime and takes precedence.
    lastRead.sharedUnsaved = Json::stringify(announced["before"_s]) == Json::stringify(shared);
    if (lastRead.sharedUnsaved) shared = announced.get<Array<ChartEvent>>("after"_s);
  }
  if (shared) {
    // The shared events go to the end, so their number is enough to tell them apart: with 10 own
    // and 3 shared events, indexes 10 to 12 are the shared ones.
    lastRead.sharedEvents = shared.length();
    chart.set("events"_s, chart.events().concat(shared));
  }
  return chart;
}

ChartMetaData Chart::loadChartMeta(const String& songName, const String& givenDifficulty, Null<bool> fromMods) {
  const String difficulty = givenDifficulty.isNull() ? "normal"_s : givenDifficulty;
  ChartMetaData meta;
  // The difficulty's own file, such as "meta-hard.json", comes first. The files aren't merged: the
  // first one that yields a record is used alone, and "meta.json" also steps in if the first is
  // damaged.
  for (const String& name : {"meta-"_s + difficulty.toLowerCase(), "meta"_s}) {
    String path = fileOf(songName, name);
    if (!exists(path)) continue;
    fromMods = exists(path, AssetSource::MODS);
    meta = DataFile::json(path, "Failed to load song metadata for "_s + songName + " ("_s + path + ")"_s)
               .to<ChartMetaData>();
    if (meta) break;
  }
  if (!meta) meta = Record{{"name", songName}, {"bpm", 100}};

  CoolUtil::setFieldDefault(meta, "name"_s, songName);
  CoolUtil::setFieldDefault(meta, "beatsPerMeasure"_s, 4);
  CoolUtil::setFieldDefault(meta, "stepsPerBeat"_s, 4);
  CoolUtil::setFieldDefault(meta, "needsVoices"_s, true);
  CoolUtil::setFieldDefault(meta, "icon"_s, "face"_s);
  CoolUtil::setFieldDefault(meta, "difficulties"_s, Array<Value>::make());
  CoolUtil::setFieldDefault(meta, "coopAllowed"_s, false);
  CoolUtil::setFieldDefault(meta, "opponentModeAllowed"_s, false);
  // Must come before nameByFolder(), so that the title shown keeps the old name. With the name
  // "Tutorial" in the folder "tutorial-copy", displayName becomes "Tutorial" and name
  // "tutorial-copy".
  CoolUtil::setFieldDefault(meta, "displayName"_s, meta["name"_s]);
  nameByFolder(meta, songName);
  CoolUtil::setFieldDefault(meta, "parsedColor"_s,
                            CoolUtil::getColorFromDynamic(meta["color"_s]).value_or(defaultColor));

  // Blank names are removed before the check for an empty list, so that a list with nothing but ""
  // also leads to a search of the folder.
  meta.set("difficulties"_s, withoutEmptyNames(meta.difficulties()));
  if (meta.difficulties().isEmpty()) {
    // If it isn't known whether the song is from a mod, the location of its chart decides.
    Null<bool> source = fromMods ? Null<bool>(*fromMods ? AssetSource::MODS : AssetSource::SOURCE) : AssetSource::BOTH;
    // Tests for a missing value, not for false: false has already selected SOURCE above.
    if (!fromMods)
      if (String chart = Paths::chart(songName, difficulty); exists(chart))
        source = exists(chart, AssetSource::MODS) ? AssetSource::MODS : AssetSource::SOURCE;
    meta.set("difficulties"_s, findDifficulties(songName, source));
  }
  return meta;
}

Array<String> Chart::findDifficulties(const String& song, Null<bool> source) {
  auto found = Array<String>::make();
  for (const String& file : Paths::getFolderContent("songs/"_s + song.toLowerCase() + "/charts/"_s, false, source)) {
    String name = file.toUpperCase();
    if (!name.view().ends_with(".JSON")) continue;
    // Cuts off the 5 characters of ".JSON": "hard.json" becomes "HARD".
    name = String(name.view().substr(0, name.view().size() - 5));
    if (!found.contains(name)) found.push(name);  // several mods may contain the song
  }
  Array<String> usual{"EASY", "NORMAL", "HARD"};
  // The names in "found" are distinct, so three of them that include all usual ones are exactly
  // the usual ones. Only then is the order from easy to hard known; otherwise the order of the
  // listing stays.
  if (found.length() != 3) return found;
  for (const String& name : usual)
    if (!found.contains(name)) return found;
  return usual;
}

// Drops null names and those made only of spaces. The others are kept as written, with any spaces
// around them, and the given list isn't changed.
Array<String> Chart::withoutEmptyNames(const Array<String>& difficulties) {
  auto names = Array<String>::make();
  for (const String& name : difficulties)
    if (name && !StringTools::trim(name).isEmpty()) names.push(name);
  return names;
}

// Returns null if the file is missing, can't be read or has no list of events, but an empty list
// if the file contains one.
Array<ChartEvent> Chart::loadEventsJson(const String& songName) {
  const String path = fileOf(songName, "events"_s);
  if (!exists(path)) return nullptr;
  Record file =
      DataFile::json(path, "Failed to load song event data for "_s + songName + " ("_s + path + ")"_s).to<Record>();
  Array<ChartEvent> events = file ? file.get<Array<ChartEvent>>("events"_s) : nullptr;
  if (!events) return nullptr;
  ChartRepair repair;
  repair.records(events.as<Record>(), "shared events");
  repair.report(songName);
  return events;
}

ChartData Chart::filterChartForSaving(const ChartData& chart, const Value& saveMetaInChart,
                                      const Value& saveEventsInChart) {
  // Builds a new record, so the chart in use keeps its metadata and events. Null stands for "leave
  // out", so fields that are null in the chart aren't written either. "fromMods" depends on where
  // the file lies and is worked out again on loading.
  auto filtered = Record::make();
  for (const String& key : chart.fields()) {
    Value value = chart[key];
    if (key == "meta"_s)
      value = isOn(saveMetaInChart) ? Value(forFile(value.to<Record>())) : Value();
    else if (key == "events"_s)
      value = isOn(saveEventsInChart) && value.to<Array<Value>>() ? Value(value.to<Array<Value>>().copy()) : Value();
    else if (key == "fromMods"_s)
      value = {};
    if (!value.isNull()) filtered.set(key, value);
  }
  return filtered;
}

// Logs a failure instead of returning it. The result is the filtered chart even if it couldn't be
// written.
ChartData Chart::save(const String& songFolderPath, const ChartData& chart, const String& difficulty,
                      const Record& saveSettings) {
  ChartData written;
  if (const String why = save(songFolderPath, chart, difficulty, saveSettings, written)) utils::logUnsaved(why, true);
  return written;
}

// Must be called before the events file is written, because "before" is read from that file here
// and parse() later compares it with the file's content.
void Chart::announceEvents(ChartData chart, const String& songName, const Array<ChartEvent>& events) {
  chart.set(kSharedEventsKey, Record{{"before", loadEventsJson(songName)}, {"after", events}});
}

String Chart::save(const String& songFolderPath, const ChartData& chart, const String& givenDifficulty,
                   const Record& saveSettings, ChartData& written) {
  const String difficulty = givenDifficulty.isNull() ? "normal"_s : StringTools::trim(givenDifficulty);
  Record settings = saveSettings ? saveSettings : Record::make();
  // Also enters the default into the caller's settings, if there are any.
  Value withMeta = CoolUtil::setFieldDefault(settings, "saveMetaInChart"_s, true);
  Value withEvents = CoolUtil::setFieldDefault(settings, "saveEventsInChart"_s, true);
  const String indent = isOn(settings["prettyPrint"_s]) ? "\t"_s : String();
  written = filterChartForSaving(chart, withMeta, withEvents);

  const String folder = songFolderPath + "/"_s + settings.get("folder"_s, "charts"_s) + "/"_s;
  // Returns before anything is written, but "written" is already filled.
  if (leavesFolder(difficulty)) return "A difficulty can't be called \""_s + difficulty + "\""_s;
  // A failure here doesn't keep the metadata from being written. If both fail, the chart's reason
  // is returned.
  const String why = utils::saveFile(folder + difficulty + ".json"_s, Json::stringify(written, {}, indent));
  const String metaPath = songFolderPath + "/meta.json"_s;
  // Taken from the full chart, because "written" has no metadata if saveMetaInChart is off.
  Record meta = forFile(chart.get<Record>("meta"_s));
  if (meta && (isOn(settings["overrideExistingMeta"_s]) || files::find(metaPath.view()).empty()))
    if (const String whyMeta = utils::saveFile(metaPath, Json::stringify(meta, {}, indent))) return why ? why : whyMeta;
  return why;
}

// Returns the type's number for use in notes: 0 is the default note, and others are their index
// plus 1. With ["Hurt"] in the list, "Hurt" gives 1, and a new "Mine" is appended and gives 2, the
// new length.
int Chart::addNoteType(const ChartData& chart, const String& noteTypeName) {
  if (noteTypeName.isNull()) return 0;
  const String trimmed = StringTools::trim(noteTypeName);
  if (trimmed.isEmpty() || trimmed == "Default Note"_s) return 0;
  Array<String> names = CoolUtil::setFieldDefault(chart, "noteTypes"_s, Array<String>::make()).to<Array<String>>();
  int known = names.indexOf(noteTypeName);
  return known >= 0 ? known + 1 : names.push(noteTypeName);
}

// Returns null if the song needs no voices, or if the common file is missing and a strum line has
// its own vocals suffix. If the file is missing and no line has a suffix, the path is returned all
// the same.
String Chart::sharedVoices(const ChartData& chart, const String& songName, const String& difficulty) {
  if (!chart.meta().needsVoices()) return {};
  const String path = Paths::voices(songName, difficulty);
  if (!openfl::utils::Assets::exists(path))
    for (const ChartStrumLine& line : chart.strumLines())
      if (line && !line.vocalsSuffix().isEmpty()) return {};
  return path;
}

}  // namespace jivo::backend::chart
