// The chart's steps as milliseconds, and back. All that stands on the grid is converted here, with the chart's own
// count of steps a beat: the song clock's map counts four, and a tempo that it crosses changes its count.
//
//   TempoMap tempo = TempoMap::of(chart);     // from the times of its events
//   TempoMap next(chart.meta());              // anew, from where they stand on the grid
//   next.change(64, 180);                     // in their order
//
// Plain data, for other threads too.
#pragma once

#include <vector>

#include "jivo/backend/chart/ChartData.h"

namespace jivo::editors::charter {

class TempoMap {
 public:
  TempoMap() = default;
  explicit TempoMap(const backend::chart::ChartMetaData& meta);
  static TempoMap of(const backend::chart::ChartData& chart);

  // Files hold thousandths of a millisecond. What they mean is the row beside that.
  static constexpr double kSameTime = 0.002;

  void change(double step, double bpm);  // no tempo changes nothing
  double timeAt(double step) const;
  double stepAt(double time) const;
  double stepsPerBeat() const { return stepsPerBeat_; }

  struct Tempo {
    double step = 0, time = 0, stepLength = 150, bpm = 100;
  };
  const std::vector<Tempo>& tempos() const { return tempos_; }

 private:
  double lengthAt(double bpm) const { return 60000 / bpm / stepsPerBeat_; }
  double stepsPerBeat_ = 4;
  std::vector<Tempo> tempos_{Tempo()};  // the first counts for what comes before it, too
};

}  // namespace jivo::editors::charter
