#include "flixel/util/FlxTimer.h"

#include "flixel/util/FlxTimerManager.h"

namespace flixel::util {

Ref<FlxTimerManager> FlxTimer::globalManager = make<FlxTimerManager>();

void FlxTimer::construct(const Ref<FlxTimerManager>& manager) { this->manager = manager ? manager : globalManager; }

Ref<FlxTimer> FlxTimer::start(double time, const Function& onComplete, int loops) {
  this->time = std::max(time, 0.0);
  this->onComplete = onComplete;
  this->loops = std::abs(loops);
  active = true;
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
    if (!(timeCounter_ >= time)) return;  // nor when either is no number
    // A round takes a millisecond at least: those of no time at all would never end.
    timeCounter_ -= std::max(time, 0.001);
    ++loopsCounter_;
    onLoopFinished();
    // A time of 0 means once a frame.
  } while (active && !finished && time > 0);
}

// The last loop is settled before the callback, which may start the timer again or throw.
void FlxTimer::onLoopFinished() {
  if (loops > 0 && loopsCounter_ >= loops) cancel();
  if (onComplete) onComplete(Ref<FlxTimer>(this));
}

}  // namespace flixel::util
