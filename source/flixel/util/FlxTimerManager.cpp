/*
 * Advances the listed timers, and completes or drops them on request. A timer adds and removes
 * itself, even from its own callback, so the loops go through walk_, which visits a snapshot.
 */
#include "flixel/util/FlxTimerManager.h"

#include "flixel/system/Contain.h"
#include "flixel/util/FlxTimer.h"

namespace flixel::util {

void FlxTimerManager::update(double elapsed) {
  walk_.update(_timers, [&](const Ref<FlxTimer>& timer) {
    if (timer->active && !timer->finished) system::contain(timer, "update", [&] { timer->update(elapsed); });
  });
}

void FlxTimerManager::destroy() {
  clear();
  FlxBasic::destroy();
}

void FlxTimerManager::add(const Ref<FlxTimer>& timer) {
  if (!_timers.contains(timer)) _timers.push(timer);
}

void FlxTimerManager::remove(const Ref<FlxTimer>& timer) { _timers.remove(timer); }

void FlxTimerManager::completeAll() {
  walk_.walk(_timers, [](const Ref<FlxTimer>& timer) {
    // Endless timers have 0 loops and are skipped. The small surplus makes up for rounding, and
    // the counter bounds the work if a callback restarts its timer.
    for (int round = timer->loops; round > 0 && timer->active; --round) timer->update(timer->timeLeft + 1e-6);
  });
}

void FlxTimerManager::clear() { _timers.clear(); }

void FlxTimerManager::forEach(const Function& function) {
  walk_.walk(_timers, [&](const Ref<FlxTimer>& timer) { function(timer); });
}

}  // namespace flixel::util
