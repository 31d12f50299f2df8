/*
 * Keeps a list of tweens running: update() advances the active ones and finishes those that have
 * reached their end, while the bulk calls cancel, complete or look for tweens by the object they
 * change. Passes over the list go through walk_, because a tween's callbacks may change the list
 * meanwhile.
 */
#include "flixel/tweens/FlxTweenManager.h"

#include <utility>

#include "flixel/system/Contain.h"
#include "flixel/tweens/FlxTween.h"

namespace flixel::tweens {

void FlxTweenManager::update(double elapsed) {
  walk_.update(_tweens, [&](const Ref<FlxTween>& tween) {
    if (!tween->active) return;
    system::contain(tween, "update", [&] {
      tween->update(elapsed);
      // Tests active again, because a callback or setter run by update() may have cancelled the
      // tween, which must then not finish.
      if (tween->active && tween->finished) tween->finish();
    });
  });
}

void FlxTweenManager::destroy() {
  clear();
  FlxBasic::destroy();
}

Ref<FlxTween> FlxTweenManager::add(const Ref<FlxTween>& tween, bool start) {
  // A tween that was never listed skips the search through the list.
  if (!std::exchange(tween->listed, true) || !_tweens.contains(tween)) _tweens.push(tween);
  tween->manager = this;
  return start ? tween->start() : tween;
}

Ref<FlxTween> FlxTweenManager::remove(const Ref<FlxTween>& tween, bool destroy) {
  // Holds its own reference, since the argument may be the very list element that is removed next.
  Ref<FlxTween> held = tween;
  if (!held) return nullptr;
  _tweens.remove(held);
  if (destroy) held->destroy();
  return held;
}

void FlxTweenManager::clear() {
  walk_.walk(_tweens, [](const Ref<FlxTween>& tween) { tween->destroy(); });
  _tweens.clear();
}

template <class Do>
void FlxTweenManager::eachOf(const Value& object, const Array<String>& fieldPaths, Do action) {
  if (object.isNull()) throwError("Cannot look for the tweens of null");
  walk_.walk(_tweens, [&](const Ref<FlxTween>& tween) {
    // Without paths, one call asks about the object as a whole. Otherwise the first matching path
    // ends the loop, so action runs once per tween at most.
    bool wanted = !fieldPaths || fieldPaths.isEmpty() ? tween->isTweenOf(object) : false;
    for (int i = 0; !wanted && fieldPaths && i < fieldPaths.length(); ++i)
      wanted = tween->isTweenOf(object, fieldPaths[i]);
    if (wanted) action(tween);
  });
}

void FlxTweenManager::cancelTweensOf(const Value& object, const Array<String>& fieldPaths) {
  eachOf(object, fieldPaths, [](const Ref<FlxTween>& tween) { tween->cancel(); });
}

static void complete(const Ref<FlxTween>& tween) {
  if (!tween->active || tween->isEndless()) return;
  // One step that covers delay and duration, with a little extra against rounding: 0.5 and 2 give
  // 2.500001 seconds.
  tween->update(tween->startDelay + tween->duration + 1e-6);
  if (tween->active && tween->finished) tween->finish();
}

void FlxTweenManager::completeTweensOf(const Value& object, const Array<String>& fieldPaths) {
  eachOf(object, fieldPaths, complete);
}

void FlxTweenManager::completeAll() { walk_.walk(_tweens, complete); }

bool FlxTweenManager::containsTweensOf(const Value& object, const Array<String>& fieldPaths) {
  bool found = false;
  eachOf(object, fieldPaths, [&](const Ref<FlxTween>&) { found = true; });
  return found;
}

void FlxTweenManager::forEach(const Function& function) {
  walk_.walk(_tweens, [&](const Ref<FlxTween>& tween) { function(tween); });
}

}  // namespace flixel::tweens
