/*
 * Supplies the chart getters whose fallback needs more than a fixed default: an unusable tempo, a
 * strum line's slot, absent metadata.
 */
#include "jivo/backend/chart/ChartData.h"

#include "jivo/backend/chart/Chart.h"

namespace jivo::backend::chart {

double ChartEvent::newTempo() const {
  const Value bpm = params()[0];
  return bpm.isNumber() ? bpm.toFloat() : 0;
}

// A "position" field wins over the type, even if it is an empty string.
String ChartStrumLine::position() const {
  String named = get<String>("position"_s);
  if (!named.isNull()) return named;
  switch (type()) {
    case ChartStrumLineType::OPPONENT: return "dad";
    case ChartStrumLineType::PLAYER: return "boyfriend";
    case ChartStrumLineType::ADDITIONAL: return "girlfriend";
    default: return nullptr;  // unknown type: no slot on the stage
  }
}

double ChartMetaData::bpm() const {
  double tempo = get<double>("bpm"_s);
  return tempo > 0 ? tempo : 100;
}

int ChartMetaData::parsedColor() const { return get("parsedColor"_s, Chart::defaultColor); }

ChartMetaData ChartData::meta() const {
  // The substitute record isn't stored in the chart, so fields set on it are lost.
  ChartMetaData found = get<ChartMetaData>("meta"_s);
  return found ? found : ChartMetaData(make());
}

}  // namespace jivo::backend::chart
