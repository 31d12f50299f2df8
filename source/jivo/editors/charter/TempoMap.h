// Tempo map of a chart: converts steps to milliseconds and back, for everything on the editor's grid. It uses the
// chart's steps per beat. The song clock can't be used for this: it assumes four steps per beat, and returns to four at
// each tempo change.
//
//   TempoMap tempo = TempoMap::of(chart);     // tempo changes at the times of the chart's events
//   TempoMap next(chart.meta());              // only the first tempo
//   next.change(64, 180);                     // 180 BPM from step 64 on; to be called in ascending order
//
// Contains only plain data, so worker threads can use a copy.
#pragma once

#include <vector>

#include "jivo/backend/chart/ChartData.h"

namespace jivo::editors::charter {

class TempoMap {
 public:
  TempoMap() = default;
  explicit TempoMap(const backend::chart::ChartMetaData& meta);
  static TempoMap of(const backend::chart::ChartData& chart);

  // Tolerance in milliseconds. Files contain times rounded to 0.001 ms, so a time that is this close to a row's time
  // belongs to that row.
  static constexpr double kSameTime = 0.002;

  void change(double step, double bpm);  // ignored if bpm isn't positive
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
  std::vector<Tempo> tempos_{Tempo()};  // never empty; the first tempo also applies before its step
};

}  // namespace jivo::editors::charter
