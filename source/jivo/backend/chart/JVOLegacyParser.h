// Imports and exports the legacy chart format. A chart consists of sections, one for each measure;
// a section says whose notes are in its first four lanes, and may change the tempo.
#pragma once

#include <functional>

#include "jivo/backend/chart/ChartData.h"

namespace jivo::backend::chart {

class JVOLegacyParser : public Object {
 public:
  // Adds the chart to "result", which must already have its default values and empty lists. If "data" has another
  // format, throws without changing "result".
  static void parse(const Value& data, const ChartData& result);
  // Converts a chart to this format, with enough sections for the music and for all notes. The song clock must be set
  // up for the chart, because it defines where sections begin.
  static Record encode(const ChartData& chart);
  static Record __convertToSwagSong(const ChartData& chart);
  static Array<Record> __convertToSwagSections(const ChartData& chart);

  // Adds each note to its section. "write" converts the note to the file's format; "lane" is the note's lane in this
  // section.
  HIDDEN static void placeNotes(const ChartData& chart, const Array<Record>& sections,
                                const std::function<Array<Value>(const ChartNote& note, int lane)>& write);
};

}  // namespace jivo::backend::chart
