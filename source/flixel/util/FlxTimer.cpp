#include "flixel/util/FlxTimer.h"

#include "flixel/util/FlxTimerManager.h"

namespace flixel::util {

Ref<FlxTimerManager> FlxTimer::globalManager = make<FlxTimerManager>();

void FlxTimer::construct(const Ref<FlxTimerManager>& manager) { this->manager = manager ? manager : globalManager; }

Ref<FlxTimer> FlxTimer::start(double time, const Function& onComplete, int loops) {
  this->time = std::max(time, 0.0);
  this->onComplete = onComplete;
  this->loops = std::abs(loops);
  active = justStarted = true;
  finished = false;
  timeCounter_ = 0;
  loopsCounter_ = 0;
  manager->add(this);
  return this;
}

Ref<FlxTimer> FlxTimer::reset(double newTime) { return start(newTime < 0 ? time : newTime, onComplete, loops); }

void FlxTimer::cancel() {
  finished = true;
  active = false;
  if (manager) manager->remove(this);
}

void FlxTimer::destroy() {
  cancel();
  onComplete = nullptr;
}

void FlxTimer::update(double elapsed) {
  timeCounter_ += elapsed;
  do {
    if (!(timeCounter_ >= time)) return;  // written so that it also returns for NaN
    // Counts at least 1 ms per loop: a tiny "time" would otherwise cause millions of loops in one frame.
    timeCounter_ -= std::max(time, 0.001);
    ++loopsCounter_;
    onLoopFinished();
    // With a time of 0, runs one loop per frame.
  } while (active && !finished && time > 0);
}

// After the last loop, ends the timer before it calls the callback, because the callback may restart the timer or
// throw.
void FlxTimer::onLoopFinished() {
  if (loops > 0 && loopsCounter_ >= loops) cancel();
  if (onComplete) onComplete(Ref<FlxTimer>(this));
}

}  // namespace flixel::util
