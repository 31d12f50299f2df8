/*
 * Turns the music's time into steps, beats and measures once per frame, before the states update.
 * update() moves the position, picks the entry of the tempo map in effect, switches to its tempo
 * if that differs, and only then divides by the step length. setupSong() fills the tempo map from
 * a chart. The conversions between time and step read the same map, but leave the clock alone.
 */
#include "jivo/backend/system/Conductor.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/FlxSubState.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/backend/chart/ChartData.h"
#include "jivo/backend/system/interfaces/IBeatReceiver.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/SortedArrayUtil.h"
#include "jivo/options/Options.h"
#include "runtime/Trace.h"

namespace jivo::backend::system {
namespace {

using flixel::FlxG;
using interfaces::IBeatReceiver;
using options::Options;
using utils::CoolUtil;

Record tempoFrom(double step, double time, const Value& bpm) {
  return {{"stepTime", step}, {"songTime", time}, {"bpm", bpm}};
}

// Steps, beats or measures that were reached since the last frame. If there are more than any song has, the tempo is
// invalid, and nothing is reported.
struct ReachedRange {
  // "from" has been reported already and "to" is included: 3 to 5 reports 4 and 5. A range that
  // runs backwards, as after a seek, reports nothing.
  int from = 0, to = 0;
  template <class Tell>
  void each(Tell tell) const {
    constexpr int64_t kMost = 100000;
    // The difference of two distant ints could overflow, so it is taken in 64 bits.
    if (int64_t{to} - from > kMost) return;
    for (int number = from; number < to; ++number) tell(number + 1);
  }
};

// Tempo at a time or step: the tempo map's last change before it, or the current tempo if there is no such change.
struct Tempo {
  double step = 0, time = 0, bpm = Conductor::bpm;

  // "measure" is the key to search by, "songTime" or "stepTime". The comparison is strict, so a
  // change exactly at "before" isn't used yet. Of two changes with the same start, the later entry
  // wins.
  Tempo(const String& measure, double before) {
    double latest = 0;
    for (const Record& change : Conductor::bpmChangeMap) {
      double start = change.get<double>(measure);
      if (!(start < before) || start < latest) continue;
      latest = start;
      step = change.get<double>("stepTime"_s);
      time = change.get<double>("songTime"_s);
      bpm = change.get<double>("bpm"_s);
    }
  }
  // In milliseconds: 120 bpm with 4 steps per beat gives 0.5 * 250 = 125.
  double stepLength() const { return 60 / bpm * (1000 / Conductor::stepsPerBeat); }
};

}  // namespace

Ref<flixel::util::FlxTypedSignal> Conductor::onMeasureHit = make<flixel::util::FlxTypedSignal>();
Ref<flixel::util::FlxTypedSignal> Conductor::onBeatHit = make<flixel::util::FlxTypedSignal>();
Ref<flixel::util::FlxTypedSignal> Conductor::onStepHit = make<flixel::util::FlxTypedSignal>();
Ref<flixel::util::FlxTypedSignal> Conductor::onBPMChange = make<flixel::util::FlxTypedSignal>();
Array<Record> Conductor::bpmChangeMap = Array<Record>::make();

void Conductor::init() {
  FlxG::signals->preUpdate->add(update);
  FlxG::signals->preStateCreate->add(onStateSwitch);
  reset();
}

void Conductor::reset() {
  curStep = curBeat = 0;
  curStepFloat = curBeatFloat = lastSongPos = position_ = 0;
  bpmChangeMap = Array<Record>::make();
  // A tempo of 0 makes both lengths infinite; update() returns before it uses them. The default
  // arguments also restore 4 beats per measure and 4 steps per beat.
  changeBPM(0);
}

void Conductor::onStateSwitch(const Value&) {
  // Music that plays on across a change of state keeps its clock and tempo map.
  if (!FlxG::sound->music) reset();
}

void Conductor::setupSong(const Record& song) {
  reset();
  mapBPMChanges(song);
  const chart::ChartMetaData meta = chart::ChartData(song).meta();
  auto count = [&](const String& name) { return CoolUtil::getDefault(numberOf(meta[name]), 4).toFloat(); };
  // Comes last, because reset() has set the tempo to 0 and the counts to their defaults.
  changeBPM(meta.bpm(), count("beatsPerMeasure"_s), count("stepsPerBeat"_s));
}

void Conductor::mapBPMChanges(const Record& song) {
  const chart::ChartData chart = song;
  // Sorts the tempo changes by time, because events that all difficulties share are at the end of the chart's list.
  auto changes = Array<chart::ChartEvent>::make();
  for (const chart::ChartEvent& event : chart.events())
    if (event && event["name"_s] == "BPM Change"_s) changes.push(event);
  utils::SortedArrayUtil::sort(changes.object().get(),
                               [](const Value& event) { return event.to<chart::ChartEvent>().time(); });

  double tempo = chart.meta().bpm(), time = 0, step = 0;
  bpmChangeMap = {tempoFrom(0, 0, tempo)};
  for (const chart::ChartEvent& event : changes) {
    const double bpm = event.newTempo();
    // Skips invalid tempos, including NaN, and events that repeat the current tempo. "time" and
    // "step" stay at the last real change, so the next one still measures from there.
    if (!(bpm > 0) || bpm == tempo) continue;
    // The stretch since the last change ran at the old tempo, so this precedes the assignment to
    // "tempo". From 0 to 8000 ms at 120 bpm, a step takes 125 ms, which makes 64 steps.
    step += (event.time() - time) / (60 / tempo * 1000 * 0.25);
    time = event.time();
    tempo = bpm;
    bpmChangeMap.push(tempoFrom(step, time, tempo));
  }
}

void Conductor::changeBPM(double newBPM, double newBeatsPerMeasure, double newStepsPerBeat) {
  bpm = newBPM;
  crochet = 60 / bpm * 1000;
  stepCrochet = crochet / newStepsPerBeat;
  beatsPerMeasure = newBeatsPerMeasure;
  stepsPerBeat = newStepsPerBeat;
  // Listeners are told last, so they can read the new lengths: 150 bpm gives a beat of 400 ms and,
  // with 4 steps, a step of 100 ms.
  onBPMChange->dispatch(bpm);
}

double Conductor::get_songPosition() {
  // Reading the position is what refreshes the copy of the option, which __updateSongPos() then
  // subtracts too.
  if (songOffset != Options::songOffset) trace(songOffset = Options::songOffset);
  return position_ - songOffset;
}

void Conductor::__updateSongPos(double elapsed) {
  auto& music = FlxG::sound->music;
  double before = lastSongPos;
  lastSongPos = (music ? music->time.get() : 0) - songOffset;
  // Without playing music the position stays where it is, or where a script has set it.
  if (!music || !music->playing) return;
  // When the music starts, the position may be slightly ahead of it, because of the countdown's last frame. Notes must
  // never move backwards, so the position waits for the music. Larger differences are seeks.
  constexpr double kSeek = 100;
  // Seconds become milliseconds of music: 0.016 s at pitch 1.5 advances by 24. If the music is
  // behind by up to 100 ms, neither branch runs: at 5000, a time of 4950 changes nothing, but 4800
  // moves the position back.
  if (lastSongPos == before)
    position_ += elapsed * 1000 * music->pitch;
  else if (lastSongPos > position_ || lastSongPos < position_ - kSeek)
    position_ = lastSongPos;
}

void Conductor::update() {
  // This reference keeps the screen alive while "top" points into it, even if a listener switches
  // the state.
  Ref<flixel::FlxState> screen = FlxG::state;
  auto* top = dynamic_cast<IBeatReceiver*>(screen.get());
  if (top && top->holdsConductor()) return;
  __updateSongPos(FlxG::elapsed);
  if (!(bpm > 0)) return;

  static const Record kStart = tempoFrom(0, 0, 0);
  const double position = songPosition;
  // Before the first change the clock counts from 0 with the tempo it has, which yields negative
  // steps during the countdown. The map is in order of time, so the last match is the one in
  // effect.
  __lastChange = kStart;
  for (const Record& change : bpmChangeMap)
    if (position >= change.get<double>("songTime"_s)) __lastChange = change;
  double tempo = __lastChange.get<double>("bpm"_s);
  // Has to precede the division below, because it sets stepCrochet.
  if (tempo > 0 && tempo != bpm) changeBPM(tempo);

  // With a change to 150 bpm at step 64 and 8000 ms, position 8250 is 64 + 250 / 100 = step 66.5.
  curStepFloat =
      __lastChange.get<double>("stepTime"_s) + (position - __lastChange.get<double>("songTime"_s)) / stepCrochet;
  curBeatFloat = curStepFloat / stepsPerBeat;
  curMeasureFloat = curBeatFloat / beatsPerMeasure;
  const int oldStep = curStep, oldBeat = curBeat, oldMeasure = curMeasure;
  // curStep keeps the lower number even after a correction: going from 8 to 7 and back to 8
  // reports step 8 again, but not its beat.
  curStep = CoolUtil::floorInt(curStepFloat);
  // A single step back is a correction of the audio clock, not a seek: beat and measure stay as they are.
  if (curStep == oldStep || int64_t{curStep} + 1 == oldStep) return;
  curBeat = CoolUtil::floorInt(curBeatFloat);
  __updateBeat = curBeat != oldBeat;
  if (__updateBeat) curMeasure = CoolUtil::floorInt(curMeasureFloat);
  __updateMeasure = curMeasure != oldMeasure;

  // The ranges are fixed before anyone is told, since a listener may change the counters.
  const ReachedRange steps{oldStep, curStep}, beats{oldBeat, curBeat}, measures{oldMeasure, curMeasure};
  steps.each([](int step) { onStepHit->dispatch(step); });
  beats.each([](int beat) { onBeatHit->dispatch(beat); });
  measures.each([](int measure) { onMeasureHit->dispatch(measure); });
  if (!top) return;
  for (const Ref<flixel::FlxState>& open : flixel::stackFrom(screen)) {
    auto* receiver = dynamic_cast<IBeatReceiver*>(open.get());
    // A screen that is paused beneath its substate gets no hits.
    if (!receiver || (open->subState && !open->persistentUpdate)) continue;
    steps.each([&](int step) { receiver->stepHit(step); });
    beats.each([&](int beat) { receiver->beatHit(beat); });
    measures.each([&](int measure) { receiver->measureHit(measure); });
  }
}

// Inverse of getTimeForStep(): if 150 bpm starts at step 64 and 8000 ms, then 8400 ms is step 68,
// and step 68 is 8400 ms.
double Conductor::getStepForTime(double time) {
  Tempo tempo("songTime"_s, time);
  return tempo.step + (time - tempo.time) / tempo.stepLength();
}

double Conductor::getTimeForStep(double step) {
  Tempo tempo("stepTime"_s, step);
  return tempo.time + tempo.stepLength() * (step - tempo.step);
}

double Conductor::getMeasuresLength() {
  auto& music = FlxG::sound->music;
  // Tempo changes count: music that ends at step 68 has 68 / 16 = 4.25 measures.
  return music ? getStepForTime(music->length) / getMeasureLength() : 0;
}

}  // namespace jivo::backend::system
