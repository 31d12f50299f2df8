#include "flixel/effects/FlxFlicker.h"

#include "flixel/FlxG.h"
#include "flixel/FlxObject.h"
#include "flixel/util/FlxTimer.h"

namespace flixel::effects {

static auto entryOf(std::vector<Ref<FlxFlicker>>& running, const Ref<FlxObject>& object) {
  return std::find_if(running.begin(), running.end(), [&](auto& one) { return one->object == object; });
}

Ref<FlxFlicker> FlxFlicker::flicker(const Ref<FlxObject>& object, double duration, double interval, bool endVisibility,
                                    bool forceRestart, const Function& completionCallback,
                                    const Function& progressCallback) {
  if (!object) throwNullReference();
  // A state switch removes all timers without calling them, so the flickers must be removed, too.
  static const Function clear([](Value) { running_.clear(); });
  FlxG::signals->preStateCreate->add(clear);  // at each call, because scripts may have removed the listener
  if (auto found = entryOf(running_, object); found != running_.end()) {
    Ref<FlxFlicker> old = *found;
    if (!forceRestart) return old;
    old->stop();
  }
  Ref<FlxFlicker> flicker = make<FlxFlicker>();
  flicker->object = object;
  flicker->duration = duration;
  flicker->interval = interval > 0 ? interval : 1 / 60.0;
  flicker->endVisibility = endVisibility;
  flicker->completionCallback = completionCallback;
  flicker->progressCallback = progressCallback;
  running_.push_back(flicker);
  flicker->start();
  return flicker;
}

bool FlxFlicker::isFlickering(const Ref<FlxObject>& object) { return entryOf(running_, object) != running_.end(); }

void FlxFlicker::stopFlickering(const Ref<FlxObject>& object) {
  if (auto found = entryOf(running_, object); found != running_.end()) Ref<FlxFlicker>(*found)->stop();
}

void FlxFlicker::start() {
  // Tolerance for rounding errors: 0.3 s in steps of 0.1 s are 3 loops, not 2.
  int loops = duration > 0 ? std::max(static_cast<int>(duration / interval + 1e-6), 1) : 0;
  timer = make<util::FlxTimer>()->start(interval, Function(this, &FlxFlicker::flickerProgress), loops);
}

void FlxFlicker::flickerProgress(const Ref<util::FlxTimer>& timer) {
  Ref<FlxFlicker> self(this);
  // scrollFactor is null if the object was destroyed.
  if (!object || !object->scrollFactor) return release();
  object->visible = !object->visible;
  if (progressCallback) progressCallback(self);
  if (!timer->finished || !object) return;
  object->visible = endVisibility;
  Function done = completionCallback;
  release();
  if (done) done(self);
}

void FlxFlicker::stop() {
  if (timer) timer->cancel();
  if (object) object->visible = true;
  release();
}

void FlxFlicker::destroy() { release(); }

void FlxFlicker::release() {
  if (timer) timer->cancel();
  timer = nullptr;
  object = nullptr;
  completionCallback = progressCallback = nullptr;
  std::erase_if(running_, [&](auto& one) { return one.get() == this; });
}

}  // namespace flixel::effects
