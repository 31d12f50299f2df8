/*
 * Translates between the legacy chart made of sections and the engine's strum lines, events and
 * meta data. parse() walks the sections once, carrying time, tempo, camera side and altAnim along,
 * and adds an event only where one of the last three changes. encode() goes the opposite way: it
 * builds the song's header, derives the sections from the events and then distributes the notes
 * over them. parse() adds up the section times itself, whereas encode() takes the section borders
 * from Conductor, through sectionAt().
 */
#include "jivo/backend/chart/JVOLegacyParser.h"

#include <cmath>
#include <limits>

#include "jivo/backend/chart/Chart.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/SortedArrayUtil.h"

namespace jivo::backend::chart {

using system::Conductor;
using utils::CoolUtil;

namespace {

using LineType = ChartStrumLineType;

// Limit of the number of sections, higher than any song needs. Sections are created up to the last note: without a
// limit, a note with a wrong time could use up the memory.
constexpr int kMostSections = 100000;
// Leaves room for the 4 that placeNotes() adds to a lane, so that the sum can't overflow an int.
constexpr int kLastLane = std::numeric_limits<int>::max() - 4;

// These files come from many programs. Some write 1 for true, or true for 1, so flag() and number() accept both.
bool flag(const Value& value) { return value.isBool() ? value.rawBool() : value.toInt() != 0; }
Value number(const Value& value) { return value.isNumber() ? value : Value(value.toFloat()); }
bool isWhole(const Value& value) { return value.isNumber() && value.toFloat() == value.toInt(); }

// Returns the song: the field "song" or, if that contains only the song's name, the whole file.
Record songIn(const Value& data) {
  Record song = data.to<Record>();
  if (song && song.has("song"_s) && !song["song"_s].isString()) song = song.get<Record>("song"_s);
  if (!song) throwError("There is no song in it");
  if (!song["notes"_s].isNull() && !song.get<Array<Value>>("notes"_s)) throwError("The notes are no list");
  return song;
}

Array<ChartNote> addStrumLine(const ChartData& chart, const String& character, int type, const String& position,
                              bool visible = true) {
  auto notes = Array<ChartNote>::make();
  Record line{{"characters", Array<String>{character}}, {"type", type}, {"notes", notes}, {"position", position}};
  if (!visible) line.set("visible"_s, false);
  chart.strumLines().as<Record>().push(line);
  return notes;
}

// Finds the type of a note. Files contain the type as a name, as an index in the song's own list of types, or as part
// of the lane number.
class NoteTypes {
 public:
  NoteTypes(const ChartData& chart, const Record& song)
      : chart_(chart), names_(song.get<Array<String>>("noteTypes"_s)) {}
  // Type numbers start at 1, so type 1 is names_[0]. A note with at most two values takes the type
  // from its lane number; so does a note that gives a number while the song has no list of names.
  int of(const Array<Value>& note, int fromLane) const {
    if (note.length() <= 2) return names_ ? Chart::addNoteType(chart_, names_[fromLane - 1]) : fromLane;
    const Value given = note[3];
    if (isWhole(given) && names_) return Chart::addNoteType(chart_, names_[std::max(given.toInt(), 0) - 1]);
    return given.isString() ? Chart::addNoteType(chart_, given.to<String>()) : fromLane;
  }

 private:
  ChartData chart_;
  Array<String> names_;
};

Value firstCharacter(const ChartStrumLine& line, const char* otherwise) {
  auto characters = line.get<Array<Value>>("characters"_s);
  return characters ? characters[0] : Value(otherwise);
}

// Protects the division in sectionAt(): a measure length that is zero, negative, infinite or not a
// number becomes 16.
double stepsInSection() {
  double steps = Conductor::getMeasureLength();
  return steps > 0 && std::isfinite(steps) ? steps : 16;
}

// Index of the section that contains this time. A time up to 1 ms before the start of a section belongs to that
// section, because charts contain rounded times.
int sectionAt(double time) {
  // With 16 steps in a section, step 35.2 gives 2.2 and so section 2. Negative results become
  // section 0. The upper limit is one more than the last index that sectionsFor() permits, so a
  // note far beyond the end gets an index without a section.
  return std::clamp(CoolUtil::floorInt(Conductor::getStepForTime(time + 1) / stepsInSection()), 0, kMostSections);
}

// Takes the longer of music and notes: 12.3 measures need 13 sections, and a note in section 20
// needs 21.
int sectionsFor(const ChartData& chart) {
  double sections = std::ceil(Conductor::getMeasuresLength());
  for (const ChartStrumLine& line : chart.strumLines())
    if (line)
      for (const ChartNote& note : line.notes()) sections = std::max(sections, sectionAt(note.time()) + 1.0);
  // The limit is applied before the conversion, because a huge double doesn't fit into an int.
  return static_cast<int>(std::min<double>(sections, kMostSections));
}

}  // namespace

void JVOLegacyParser::parse(const Value& data, const ChartData& result) {
  const RecordView song = songIn(data);
  ChartData chart = result;
  // A null value leaves the chart's default in place.
  for (const String& name : {"scrollSpeed"_s, "stage"_s})
    if (const Value& value = song[name == "stage"_s ? name : "speed"_s]; !value.isNull()) chart.set(name, value);

  const String opponent = song.get<String>("player2"_s);
  // An opponent whose name starts with "gf" takes the girlfriend's position, and the third strum
  // line is left out.
  const bool danceAlone = !opponent.isNull() && opponent.view().starts_with("gf");
  // The order counts: index 0 must be the opponent and 1 the player, for the note lists fetched
  // below and for the parameter of "Camera Movement".
  addStrumLine(chart, opponent, LineType::OPPONENT, danceAlone ? "girlfriend" : "dad");
  addStrumLine(chart, song.get<String>("player1"_s), LineType::PLAYER, "boyfriend");
  const String third = song.get("gf"_s, song.get("gfVersion"_s, "gf"_s));
  if (!danceAlone && third != "none"_s) addStrumLine(chart, third, LineType::ADDITIONAL, "girlfriend", false);

  ChartMetaData meta = chart.meta();
  meta.set("bpm"_s, song["bpm"_s]);
  meta.set("needsVoices"_s, flag(CoolUtil::getDefault(song["needsVoices"_s], true)));
  chart.set("meta"_s, meta);

  const Array<ChartNote> notesOfOpponent = chart.strumLines()[0].notes(), notesOfPlayer = chart.strumLines()[1].notes();
  const NoteTypes types(chart, song);
  Array<Record> events = chart.events().as<Record>();
  // The camera starts on the opponent and altAnim is off, so a first section that says the same
  // adds no event.
  bool onPlayer = false, altAnim = false;
  const double beats = CoolUtil::getDefault(song["beatsPerMeasure"_s], 4).toFloat();
  double tempo = meta.bpm(), time = 0;
  // Captures time by reference, so each event gets the start of the section being read.
  auto addEvent = [&](const String& name, const Array<Value>& params) {
    events.push(Record{{"time", time}, {"name", name}, {"params", params}});
  };

  for (RecordView section : song.list<Record>("notes"_s)) {
    if (section) {
      const bool mustHit = flag(section["mustHitSection"_s]);
      if (mustHit != onPlayer) addEvent("Camera Movement", {(onPlayer = mustHit) ? 1 : 0});
      if (section["altAnim"_s].isNull()) section.set("altAnim"_s, false);
      if (flag(section["altAnim"_s]) != altAnim) addEvent("Alt Animation Toggle", {altAnim = !altAnim, false, 0});

      for (const Array<Value>& note : section.list<Array<Value>>("sectionNotes"_s)) {
        if (!note) continue;
        const double laneCode = note[1].toFloat();
        if (laneCode < 0) continue;
        // Each block of 8 lane numbers stands for one type. Number 21 gives lane 5, which becomes
        // id 1, and type 2, since 21 * 0.125 is 2.625.
        const int lane = static_cast<int>(std::fmod(laneCode, 8));
        const int type = types.of(note, Value(laneCode * 0.125).toInt());
        // The first four lanes belong to the player if mustHit is set, otherwise to the opponent.
        // Lane 5 is thus the opponent's with mustHit and the player's without.
        Array<Record> notes = ((lane < 4) == mustHit ? notesOfPlayer : notesOfOpponent).as<Record>();
        notes.push(Record{{"time", number(note[0])}, {"id", lane % 4}, {"type", type}, {"sLen", note[2]}});
      }

      // Ignores a tempo of 0, as the song clock does: otherwise the events of all following sections would get wrong
      // times.
      const double bpm = section.get<double>("bpm"_s);
      if (flag(section["changeBPM"_s]) && bpm > 0 && bpm != tempo) {
        tempo = bpm;
        addEvent("BPM Change", {section["bpm"_s]});
      }
    }
    // Null sections take up time, too. A new tempo already counts for the section that sets it: 4
    // beats at 150 BPM add 60 / 150 * 1000 * 4 = 1600 ms.
    time += 60 / tempo * 1000 * beats;
  }
}

Record JVOLegacyParser::__convertToSwagSong(const ChartData& chart) {
  const ChartMetaData meta = chart.meta();
  Record song{{"song", meta["name"_s]}, {"needsVoices", meta["needsVoices"_s]},
              {"bpm", meta["bpm"_s]},   {"validScore", true},
              {"notes", nullptr},       {"player2", nullptr},
              {"player1", nullptr},     {"speed", chart["scrollSpeed"_s]}};
  for (const ChartStrumLine& line : chart.strumLines()) {
    if (!line || (line.type() != LineType::OPPONENT && line.type() != LineType::PLAYER)) continue;
    const bool player = line.type() == LineType::PLAYER;
    const String name = player ? "player1"_s : "player2"_s;
    // Null means that no name was found yet, so a later strum line of the same type doesn't
    // replace it.
    if (song[name].isNull()) song.set(name, firstCharacter(line, player ? "bf" : "dad"));
  }
  return song;
}

// Goes through sections and events together: each section takes the events up to its end, and the
// resulting state carries over to the following sections. An event in the middle of a section
// therefore applies to the whole section.
Array<Record> JVOLegacyParser::__convertToSwagSections(const ChartData& chart) {
  const double measure = stepsInSection();
  const int count = sectionsFor(chart);
  // Sorts the events by time, because events that all difficulties share are at the end of the list.
  Array<ChartEvent> events = chart.events().copy();
  utils::SortedArrayUtil::sort(events.object().get(), [](const Value& event) { return event.to<ChartEvent>().time(); });

  auto sections = Array<Record>::make();
  bool mustHit = false, altAnim = false;
  Value bpm = number(chart.meta()["bpm"_s]);
  for (int i = 0, next = 0; i < count; ++i) {
    bool changes = false;
    for (; next < events.length() && sectionAt(events[next].time()) <= i; ++next) {
      const ChartEvent event = events[next];
      const String name = event.name();
      const Array<Value> params = event.params();
      if (name == "Alt Animation Toggle"_s) {
        // Either of the first two parameters turns it on. parse() writes false as the second, so
        // there the first one decides.
        altAnim = flag(params[0]) || flag(params[1]);
      } else if (name == "BPM Change"_s) {
        changes = true;
        bpm = params[0];
      } else if (name == "Camera Movement"_s) {
        // An index without a strum line leaves the side as it was.
        if (ChartStrumLine target = chart.strumLines()[params[0].toInt()]) mustHit = target.type() == LineType::PLAYER;
      }
    }
    sections.push(Record{{"lengthInSteps", Value(measure).toInt()},
                         {"altAnim", altAnim},
                         {"sectionNotes", Array<Value>::make()},
                         {"bpm", bpm},
                         {"changeBPM", changes},
                         {"mustHitSection", mustHit}});
    // The section with the change keeps the event's value as it is; the following sections get it
    // as a number.
    bpm = number(bpm);
  }
  return sections;
}

// Reverses the lane choice of parse(): a player's note with id 2 is written as lane 2 if
// mustHitSection is set, and as lane 6 if not. Strum lines that are neither player nor opponent
// keep their ids.
void JVOLegacyParser::placeNotes(const ChartData& chart, const Array<Record>& sections,
                                 const std::function<Array<Value>(const ChartNote& note, int lane)>& write) {
  for (const ChartStrumLine& line : chart.strumLines()) {
    if (!line) continue;
    const int type = line.type();
    for (const ChartNote& note : line.notes()) {
      const Record section = sections[sectionAt(note.time())];
      if (!section) continue;
      const bool others = type == (section.get<bool>("mustHitSection"_s) ? LineType::OPPONENT : LineType::PLAYER);
      const int lane = others ? std::min(note.id(), kLastLane) + 4 : note.id();
      section.get<Array<Array<Value>>>("sectionNotes"_s).push(write(note, lane));
    }
  }
}

Record JVOLegacyParser::encode(const ChartData& chart) {
  Record song = __convertToSwagSong(chart);
  Array<Record> sections = __convertToSwagSections(chart);
  song.set("notes"_s, sections);
  // Comes last, because it reads mustHitSection from the finished sections. The values have the
  // order in which parse() reads them.
  placeNotes(chart, sections,
             [](const ChartNote& note, int lane) { return Array<Value>{note["time"_s], lane, note["sLen"_s]}; });
  return {{"song", song}};
}

}  // namespace jivo::backend::chart
