// Charts in sections, as most games of this kind have them: a section is a measure, says whose notes are in
// the first four lanes, and may change the tempo.
#pragma once

#include <functional>

#include "jivo/backend/chart/ChartData.h"

namespace jivo::backend::chart {

class JVOLegacyParser : public Object {
 public:
  // Adds to the result, which has its defaults and empty lists. Throws, before it adds anything, when the data
  // are no such chart.
  static void parse(const Value& data, const ChartData& result);
  // The song clock must be set up for the chart: it tells where sections begin. There are as many as the music
  // and the notes need.
  static Record encode(const ChartData& chart);
  static Record __convertToSwagSong(const ChartData& chart);
  static Array<Record> __convertToSwagSections(const ChartData& chart);

  // Puts each note into its section, as what "write" makes of it and its lane there.
  HIDDEN static void placeNotes(const ChartData& chart, const Array<Record>& sections,
                                const std::function<Array<Value>(const ChartNote& note, int lane)>& write);
};

}  // namespace jivo::backend::chart
