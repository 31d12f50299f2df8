/*
 * Leaves importing to JVOLegacyParser, and builds on its output for exporting. encode() gets the
 * song record and its sections from there, adds the stage, the girlfriend character and the
 * section lengths, and then fills the sections with notes. Events are converted last, each to a
 * name and two strings, and grouped by time.
 */
#include "jivo/backend/chart/HalvernParser.h"

#include "flixel/math/FlxMath.h"
#include "jivo/backend/chart/JVOLegacyParser.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/utils/CoolUtil.h"

namespace jivo::backend::chart {

using flixel::math::FlxMath;
using system::Conductor;

namespace {

Array<Value> event(const String& name, const Value& first, const Value& second) {
  return {name, first.toString(), second.toString()};
}

Array<Value> scrollSpeed(const ChartData& chart, const ChartEvent& change, const Array<Value>& params) {
  // With a chart speed of 2, a new speed of 3 is written as 1.5. A tween of 4 steps at 150 BPM,
  // with 4 steps per beat, lasts 0.4 seconds; without a tween, the time stays 0.
  double speed = chart.scrollSpeed(), seconds = 0;
  if (params[0].toBool()) {
    double step = Conductor::getStepForTime(change.time());
    seconds = (Conductor::getTimeForStep(step + params[2].toFloat()) - Conductor::getTimeForStep(step)) / 1000;
  }
  // In this format the new speed is a multiplier for the chart's scroll speed.
  return event("Change Scroll Speed", FlxMath::roundDecimal(params[1].toFloat() / (speed != 0 ? speed : 2), 2),
               FlxMath::roundDecimal(seconds, 2));
}

Value singer(const ChartData& chart, int strumLine) {
  const ChartStrumLine line = chart.strumLines()[strumLine];
  switch (line ? line.type() : -1) {
    case ChartStrumLineType::OPPONENT: return "dad";
    case ChartStrumLineType::PLAYER: return "bf";
    case ChartStrumLineType::ADDITIONAL: return "gf";
  }
  return {};
}

// Converts an event to this format: its name and two strings.
Array<Value> convert(const ChartData& chart, const ChartEvent& source) {
  const String name = source.name();
  const Array<Value> params = source.params();
  if (name == "Add Camera Zoom"_s) {
    // This format has one amount per camera: 0.05 for camHUD becomes "0" and "0.05".
    auto amountFor = [&](const String& camera) { return params[1] == camera ? params[0] : Value(0); };
    return event(name, amountFor("camGame"_s), amountFor("camHUD"_s));
  }
  if (name == "Play Animation"_s) return event(name, params[1], singer(chart, params[0].toInt()));
  if (name == "Scroll Speed Change"_s) return scrollSpeed(chart, source, params);
  // The first string gets the extra parameter if the number is odd: of five, it holds three and
  // the second two.
  const int half = (params.length() + 1) / 2;
  return event(name, params.slice(0, half).join(","_s), params.slice(half).join(","_s));
}

}  // namespace

void HalvernParser::parse(const Value& data, const ChartData& result) { JVOLegacyParser::parse(data, result); }

Record HalvernParser::encode(const ChartData& chart) {
  Record song = JVOLegacyParser::__convertToSwagSong(chart);
  const Array<Record> sections = JVOLegacyParser::__convertToSwagSections(chart);
  song.set("notes"_s, sections);
  song.set("stage"_s, chart["stage"_s]);
  for (Record section : sections) section.set("sectionBeats"_s, Conductor::beatsPerMeasure);
  for (const ChartStrumLine& line : chart.strumLines()) {
    // Only the first value found counts, so later lines of this type don't replace it.
    if (!line || line.type() != ChartStrumLineType::ADDITIONAL || !song["gfVersion"_s].isNull()) continue;
    auto characters = line.get<Array<Value>>("characters"_s);
    song.set("gfVersion"_s, characters ? characters[0] : Value("gf"));
  }

  const Array<String> types = chart.noteTypes();
  JVOLegacyParser::placeNotes(chart, sections, [&](const ChartNote& note, int lane) {
    const int type = note.type();
    // Types are numbered from 1, so type 2 is types[1]; the default note has an empty name.
    return Array<Value>{note.time(), lane, note.sLen(), type == 0 ? ""_s : types[std::max(type, 0) - 1]};
  });

  // Consecutive events with the same time share an entry.
  auto entries = Array<Array<Value>>::make();
  Array<Array<Value>> group;
  Value time;
  for (const ChartEvent& source : chart.events()) {
    if (!source || ignoreEvents.contains(source.name())) continue;
    // Times 1000, 1000 and 2000 give two entries, the first with two events. An event without a
    // time gets its own entry.
    if (!group || source["time"_s].isNull() || source["time"_s] != time) {
      time = source["time"_s];
      group = Array<Array<Value>>::make();
      // The entry shares this array, so events added to the group below appear in it. A new time
      // therefore needs a new array.
      entries.push({time, group});
    }
    group.push(convert(chart, source));
  }
  song.set("events"_s, entries);
  return {{"song", song}};
}

}  // namespace jivo::backend::chart
