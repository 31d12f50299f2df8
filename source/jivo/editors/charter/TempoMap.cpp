/*
 * Converts between steps and milliseconds with a list of tempo sections, each with its start step,
 * start time and step length. change() computes a section's start time from the sections before
 * it, so of() sorts the events by time first.
 */
#include "jivo/editors/charter/TempoMap.h"

#include <algorithm>
#include <cmath>

namespace jivo::editors::charter {

using backend::chart::ChartData;
using backend::chart::ChartEvent;
using backend::chart::ChartMetaData;

TempoMap::TempoMap(const ChartMetaData& meta) {
  if (meta.stepsPerBeat() > 0) stepsPerBeat_ = meta.stepsPerBeat();
  // lengthAt() needs stepsPerBeat_, so that is set first. 120 BPM with 4 steps per beat gives
  // 60000 / 120 / 4 = 125 ms per step.
  tempos_ = {{0, 0, lengthAt(meta.bpm()), meta.bpm()}};
}

TempoMap TempoMap::of(const ChartData& chart) {
  struct Change {
    double time, bpm;
  };
  std::vector<Change> changes;
  for (const ChartEvent& event : chart.events())
    if (event && event.name() == "BPM Change"_s) changes.push_back({event.time(), event.newTempo()});
  // Stable, so that of several changes at the same time, the last one in the chart applies.
  std::stable_sort(changes.begin(), changes.end(), [](const Change& a, const Change& b) { return a.time < b.time; });
  TempoMap map(chart.meta());
  for (const Change& change : changes) map.change(map.stepAt(change.time), change.bpm);
  return map;
}

void TempoMap::change(double step, double bpm) {
  if (bpm > 0) tempos_.push_back({step, timeAt(step), lengthAt(bpm), bpm});
}

double TempoMap::timeAt(double step) const {
  // The search skips the first section, so std::prev() has a section to return even for negative
  // steps.
  auto next = std::upper_bound(tempos_.begin() + 1, tempos_.end(), step,
                               [](double at, const Tempo& tempo) { return at < tempo.step; });
  const Tempo& tempo = *std::prev(next);
  return tempo.time + (step - tempo.step) * tempo.stepLength;
}

double TempoMap::stepAt(double time) const {
  auto next = std::upper_bound(tempos_.begin() + 1, tempos_.end(), time,
                               [](double at, const Tempo& tempo) { return at < tempo.time; });
  const Tempo& tempo = *std::prev(next);
  constexpr int kRows = 60;  // per step: the rows of all grid snaps are at multiples of 1/60 step
  const double step = tempo.step + (time - tempo.time) / tempo.stepLength, row = std::round(step * kRows) / kRows;
  // With steps of 125 ms, 1000.001 ms is step 8.000008; row 8 is only 0.001 ms away, so the result
  // is 8.
  return std::abs(row - step) * tempo.stepLength < kSameTime ? row : step;
}

}  // namespace jivo::editors::charter
