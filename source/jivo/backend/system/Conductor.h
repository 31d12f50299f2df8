// The song clock: where the music is, in milliseconds, steps, beats and measures.
//
// A step is a line of the chart's grid. All are counted from 0 where the song begins and are negative in
// the countdown before it. The position follows the audio; between two of its reports it runs on by frame
// time. Whoever moves with the music gets every number that was crossed, in order: first those who listen
// to the signals here, then the open screens.
#pragma once

#include "flixel/util/FlxTypedSignal.h"

namespace jivo::backend::system {

class Conductor : public Object {
 public:
  static Ref<flixel::util::FlxTypedSignal> onMeasureHit;
  static Ref<flixel::util::FlxTypedSignal> onBeatHit;
  static Ref<flixel::util::FlxTypedSignal> onStepHit;
  static Ref<flixel::util::FlxTypedSignal> onBPMChange;

  static inline double bpm = 100;          // 0: the clock is idle, and only the position goes on
  static inline double crochet = 600;      // milliseconds of a beat
  static inline double stepCrochet = 150;  // and of a step
  static inline double beatsPerMeasure = 4;
  static inline double stepsPerBeat = 4;

  STATIC_PROPERTY(double, songPosition);  // reads earlier by the player's offset
  static double get_songPosition();
  static double set_songPosition(double value) { return position_ = value; }
  static inline double songOffset = 0;  // the player's, as the clock last saw it
  static inline int curStep = 0;
  static inline int curBeat = 0;
  static inline int curMeasure = 0;
  static inline double curStepFloat = 0;
  static inline double curBeatFloat = 0;
  static inline double curMeasureFloat = 0;
  static inline double lastSongPos = 0;  // of the music at the last frame
  static inline double offset = 0;       // this and "elapsed" are free for scripts

  // Where the tempo changes: records of stepTime, songTime and bpm. Steps are quarters of a beat here.
  static Array<Record> bpmChangeMap;
  static inline double elapsed = 0;
  static inline Record __lastChange;  // the one in force
  static inline bool __updateBeat = false;
  static inline bool __updateMeasure = false;

  static void init();
  static void reset();
  static void setupSong(const Record& song);  // a chart
  static void mapBPMChanges(const Record& song);
  static void changeBPM(double newBPM, double beatsPerMeasure = 4, double stepsPerBeat = 4);
  static void update();
  static void __updateSongPos(double elapsed);  // in seconds
  static void onStateSwitch(const Value& newState);

  static double getStepForTime(double time);
  static double getTimeForStep(double step);
  static double getMeasureLength() { return stepsPerBeat * beatsPerMeasure; }  // in steps
  static double getMeasuresLength();                                           // of the music, in measures

 private:
  static inline double position_ = 0;
};

}  // namespace jivo::backend::system
