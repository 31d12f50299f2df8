// Imports and exports another engine's chart format: like JVOLegacyParser's, but with events, names of note types and
// the stage.
#pragma once

#include "jivo/backend/chart/ChartData.h"

namespace jivo::backend::chart {

class HalvernParser : public Object {
 public:
  static inline Array<String> ignoreEvents = {"Camera Movement", "Alt Animation Toggle", "BPM Change"};

  static void parse(const Value& data, const ChartData& result);
  static Record encode(const ChartData& chart);  // needs the song clock: see JVOLegacyParser::encode
};

}  // namespace jivo::backend::chart
