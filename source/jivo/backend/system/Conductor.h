// The song clock: position of the music in milliseconds, steps, beats and measures.
//
// A step is a row of the chart's grid. All counts are 0 at the start of the song and negative during the countdown.
// songPosition follows the music's time, which PlayClock estimates at each read; if that time hasn't changed since the
// last frame, songPosition is extrapolated by the elapsed time. If a frame crosses several steps, each is reported, in
// order: first to the signals below, then to the open screens.
#pragma once

#include "flixel/util/FlxTypedSignal.h"

namespace jivo::backend::system {

class Conductor : public Object {
 public:
  static Ref<flixel::util::FlxTypedSignal> onMeasureHit;
  static Ref<flixel::util::FlxTypedSignal> onBeatHit;
  static Ref<flixel::util::FlxTypedSignal> onStepHit;
  static Ref<flixel::util::FlxTypedSignal> onBPMChange;

  static inline double bpm = 100;          // 0: songPosition advances, but no steps are reported
  static inline double crochet = 600;      // length of a beat in milliseconds
  static inline double stepCrochet = 150;  // length of a step in milliseconds
  static inline double beatsPerMeasure = 4;
  static inline double stepsPerBeat = 4;

  // The getter subtracts songOffset, but the setter doesn't add it. While music plays, the engine sets the position to
  // the music's time minus songOffset, so the getter returns the music's time minus twice songOffset.
  STATIC_PROPERTY(double, songPosition);
  static double get_songPosition();
  static double set_songPosition(double value) { return position_ = value; }
  static inline double songOffset = 0;  // copy of Options::songOffset
  static inline int curStep = 0;
  static inline int curBeat = 0;
  static inline int curMeasure = 0;
  static inline double curStepFloat = 0;
  static inline double curBeatFloat = 0;
  static inline double curMeasureFloat = 0;
  static inline double lastSongPos = 0;  // time of the music in the last frame, minus songOffset
  static inline double offset = 0;       // not used by the engine

  // Tempo map: records with stepTime, songTime and bpm. For mapBPMChanges() a step is always a quarter of a beat.
  static Array<Record> bpmChangeMap;
  static inline double elapsed = 0;   // not used by the engine
  static inline Record __lastChange;  // the tempo change in effect
  static inline bool __updateBeat = false;
  static inline bool __updateMeasure = false;

  static void init();
  static void reset();
  static void setupSong(const Record& song);  // resets the clock, and reads all tempo changes from the chart "song"
  static void mapBPMChanges(const Record& song);
  static void changeBPM(double newBPM, double beatsPerMeasure = 4, double stepsPerBeat = 4);
  static void update();
  static void __updateSongPos(double elapsed);  // in seconds
  static void onStateSwitch(const Value& newState);

  static double getStepForTime(double time);
  static double getTimeForStep(double step);
  static double getMeasureLength() { return stepsPerBeat * beatsPerMeasure; }  // in steps
  static double getMeasuresLength();                                           // length of the music, in measures

 private:
  static inline double position_ = 0;
};

}  // namespace jivo::backend::system
