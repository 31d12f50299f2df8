// Calls a function after some seconds of game time, once or repeatedly.
//
//   make<FlxTimer>()->start(0.5, [](Ref<FlxTimer> timer) { ... }, 3);
#pragma once

#include "runtime/runtime.h"

namespace flixel::util {

class FlxTimerManager;

class FlxTimer : public Object {
 public:
  using Self = FlxTimer;
  FlxTimer() { freeAfterFrame(); }
  void construct(const Ref<FlxTimerManager>& manager = {});

  static Ref<FlxTimerManager> globalManager;

  Ref<FlxTimerManager> manager;
  double time = 0;  // seconds per loop; the callback may change it
  int loops = 0;    // 0: for ever
  bool active = false;
  bool finished = false;
  Function onComplete;              // called with the timer at the end of each loop
  HIDDEN bool justStarted = false;  // since the manager's last update began
  PROPERTY_READER(double, timeLeft);
  PROPERTY_READER(double, elapsedTime);
  PROPERTY_READER(int, loopsLeft);
  PROPERTY_READER(int, elapsedLoops);
  PROPERTY_READER(double, progress);

  virtual Ref<FlxTimer> start(double time = 1, const Function& onComplete = {}, int loops = 1);
  virtual Ref<FlxTimer> reset(double newTime = -1);
  virtual void cancel();
  virtual void destroy();
  virtual void update(double elapsed);
  virtual void onLoopFinished();

  double get_timeLeft() { return time - timeCounter_; }
  double get_elapsedTime() { return timeCounter_; }
  int get_loopsLeft() { return loops - loopsCounter_; }
  int get_elapsedLoops() { return loopsCounter_; }
  double get_progress() { return time > 0 ? timeCounter_ / time : 0; }

 private:
  double timeCounter_ = 0;
  int loopsCounter_ = 0;
};

}  // namespace flixel::util
