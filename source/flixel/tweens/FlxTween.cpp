/*
 * Runs the life of a tween: creation, timing, callbacks, repetition and chaining. A factory
 * constructs a subclass object from the options, hands it its target and values, and starts it,
 * which registers it with its manager. Each update advances clock_, which includes the delay,
 * turns it into "scale" and has the subclass apply that value through attempt. When update has set
 * "finished", finish either rewinds the clock for another run or retires the tween and starts the
 * next one in the chain. Callbacks may cancel or restart the tween, so "active" is checked again
 * after them.
 */
#include "flixel/tweens/FlxTween.h"

#include "flixel/FlxG.h"
#include "flixel/tweens/FlxTweenManager.h"
#include "flixel/tweens/misc/AngleTween.h"
#include "flixel/tweens/misc/ColorTween.h"
#include "flixel/tweens/misc/NumTween.h"
#include "flixel/tweens/misc/ShakeTween.h"
#include "flixel/tweens/misc/VarTween.h"
#include "flixel/tweens/motion/Motions.h"
#include "runtime/Advice.h"

namespace flixel::tweens {

// Tweens constructed without a manager of their own use this one.
Ref<FlxTweenManager> FlxTween::globalManager = make<FlxTweenManager>();

// Logs a hint for misspelt options and values of the wrong type, which are ignored.
static void checkOptions(const Record& options) {
  // Only these four are checked for their type; null is accepted and means that there is no
  // function.
  static const String functions[] = {"ease"_s, "onStart"_s, "onUpdate"_s, "onComplete"_s};
  static const String others[] = {"type"_s, "framerate"_s, "startDelay"_s, "loopDelay"_s};
  int known = 0;
  for (const String& name : others) known += options.has(name);
  for (const String& name : functions) {
    if (!options.has(name)) continue;
    ++known;
    const Value& given = options[name];
    if (!given.isNull() && !given.to<Function>())
      advise(name + " takes a function"_s + (name == "ease"_s ? " such as FlxEase.quadOut"_s : ""_s) + ", not "_s +
             given.toString());
  }
  // If every entry was recognised, there is no need to go through the field names.
  if (known == options.object()->table().count()) return;
  for (const String& name : options.fields())
    if (std::find(std::begin(functions), std::end(functions), name) == std::end(functions) &&
        std::find(std::begin(others), std::end(others), name) == std::end(others))
      advise("Tweens have no option \""_s + name +
             "\", only type, ease, framerate, onStart, onUpdate, onComplete, startDelay and loopDelay"_s);
}

// Without options the fields keep their defaults, but the manager is set in any case, because
// start needs it.
void FlxTween::construct(const Record& options, const Ref<FlxTweenManager>& manager) {
  this->manager = manager ? manager : globalManager;
  if (!options) return;
  checkOptions(options);
  type = options.get<int>("type"_s, FlxTweenType::ONESHOT);
  ease = options.get<Function>("ease"_s);
  framerate = options.get<double>("framerate"_s);
  onStart = options.get<Function>("onStart"_s);
  onUpdate = options.get<Function>("onUpdate"_s);
  onComplete = options.get<Function>("onComplete"_s);
  startDelay = options.get<double>("startDelay"_s);
  loopDelay = options.get<double>("loopDelay"_s);
}

// 0 counts as "not given" and becomes ONESHOT. The direction is taken from the BACKWARD bit, so
// setting the type also undoes a reversal made by PINGPONG in finish.
int FlxTween::set_type(int value) {
  if (value == 0) value = FlxTweenType::ONESHOT;
  backward = value & FlxTweenType::BACKWARD;
  return type.value = value;
}

// A negative delay loses its sign: -2 becomes 2.
double FlxTween::set_startDelay(double value) { return startDelay.value = std::fabs(value); }
double FlxTween::set_loopDelay(double value) { return loopDelay.value = std::fabs(value); }
// The value is a fraction, not a number up to 100: with a duration of 2 and no delay, 0.5 sets the
// clock to 1. Only the clock moves here; the tweened value follows at the next update.
double FlxTween::set_percent(double value) {
  clock_ = delay() + duration * value;
  return value;
}

Ref<FlxTween> FlxTween::start() {
  clock_ = 0;
  // No real step is -1, so the first update after the delay always counts as a new step, and
  // onStart can't be skipped by the framerate test.
  step_ = -1;
  begun_ = finished = false;
  executions = 0;
  active = justStarted = true;
  return manager->add(this);
}

// Stops without calling onComplete. Clearing "finished" as well leaves no sign of a completed run.
void FlxTween::cancel() {
  active = finished = false;
  if (manager) manager->remove(this);
}

// next_ is the tween that finish started from this chain, so the recursion reaches the one now
// running even if this tween ended long ago. The tweens still waiting are dropped before this one
// is cancelled.
void FlxTween::cancelChain() {
  if (next_) next_->cancelChain();
  chained_.clear();
  cancel();
}

void FlxTween::update(double elapsed) {
  clock_ += elapsed;
  double time = clock_ - delay();
  // Still in the delay: neither begin nor onStart has run for a new tween.
  if (time < 0) return;
  // begun_ is set before begin runs and is reset only by start, so further loops don't call begin
  // or onStart again.
  bool first = !std::exchange(begun_, true);
  if (first && !attempt(&FlxTween::begin)) return;
  finished = time >= duration;
  // Limits how often the value changes: with a framerate of 10, times 0.37 and 0.39 are both step
  // 3, so the second update returns early and the first uses 0.3. A finished run skips this, or
  // its end value could be lost.
  if (framerate > 0 && !finished) {
    int step = static_cast<int>(time * framerate);
    if (step == std::exchange(step_, step)) return;
    time = step / framerate;
  }
  // A duration of 0 is finished at once, so the division is never reached with it.
  double progress = finished ? 1 : time / duration;
  // Reversed before easing, so a backward run retraces the same curve: a quarter of the way
  // through, quadIn gets 0.75 and gives 0.5625.
  if (backward) progress = 1 - progress;
  // The last value is exactly 1 or 0, even if the easing function returns something else.
  scale = finished || !ease ? progress : ease(progress).toFloat();
  if (first && onStart) onStart(Ref<FlxTween>(this));
  // onStart may have cancelled the tween, in which case nothing must be applied.
  if (!active || !attempt(&FlxTween::apply)) return;
  if (onUpdate) onUpdate(Ref<FlxTween>(this));
}

// Calls a method of the tween. An error, for example because the tweened object was destroyed, cancels only this tween.
bool FlxTween::attempt(void (FlxTween::*step)()) {
  try {
    (this->*step)();
    // The step may itself have cancelled the tween without an error, so the caller learns whether
    // to go on.
    return active;
  } catch (const Thrown&) {
    FlxG::log->warn("A tween was cancelled: " + currentErrorText());
    cancel();
    return false;
  }
}

// Updates the tween's state before it calls onComplete, which may cancel the tween, restart it or throw.
void FlxTween::finish() {
  // The time that ran past the end, read before the counter and the clock change.
  double surplus = clock_ - delay() - duration;
  ++executions;
  if (isEndless()) {
    // Carries the surplus into the next run to keep loops in time: with no delay and a duration of
    // 1, a clock of 1.25 continues at 0.25. Whole runs that were skipped are dropped, so 3.5
    // continues at 0.5 with a single onComplete. A duration of 0 would make fmod return NaN.
    clock_ = duration > 0 ? std::fmod(surplus, duration) : 0;
    step_ = -1;
    finished = false;
    if (type & FlxTweenType::PINGPONG) backward = !backward;
    if (onComplete) onComplete(Ref<FlxTween>(this));
    return;
  }
  active = false;
  bool persists = type & FlxTweenType::PERSIST;
  // A PERSIST tween stays with its manager and is not destroyed below, so it can be started again.
  if (!persists && manager) manager->remove(this, false);
  if (!chained_.empty()) {
    next_ = chained_.front();
    // Hands the rest of the chain on, behind what the next tween already has: if this one holds B
    // and C, and B holds D, then B ends up with D and C.
    next_->chained_.insert(next_->chained_.end(), chained_.begin() + 1, chained_.end());
    chained_.clear();
    next_->start();
  }
  if (onComplete) onComplete(Ref<FlxTween>(this));
  // "active" is true again if onComplete restarted the tween; destroying it then would stop the
  // new run.
  if (!persists && !active) destroy();
}

// Lets go of the callbacks and whatever they hold. next_ is kept, so cancelChain still works on a
// tween that has ended.
void FlxTween::destroy() {
  active = false;
  onStart = onUpdate = onComplete = ease = nullptr;
  chained_.clear();
}

// The factories return tweens that are already started, so the tween is stopped and taken from its
// manager until finish starts it. Returning this tween, not the added one, makes a.then(b).then(c)
// queue both b and c on a, in that order.
Ref<FlxTween> FlxTween::then(const Ref<FlxTween>& tween) {
  tween->active = false;
  tween->manager->remove(tween, false);
  chained_.push_back(tween);
  return this;
}

// The pause is a number tween from 0 to 0 that only lets time pass.
Ref<FlxTween> FlxTween::wait(double delay) { return then(num(0, 0, delay)); }

bool FlxTween::isTweenOf(const Value&, const String&) { return false; }

namespace {
// The options are read first, then tween sets the target and values, and start comes last because
// it registers the tween with the manager.
template <class T, class... Args>
Ref<T> started(const Record& options, Args&&... args) {
  Ref<T> tween = make<T>(options);
  tween->tween(std::forward<Args>(args)...);
  tween->start();
  return tween;
}
}  // namespace

Ref<misc::VarTween> FlxTween::tween(const Value& object, const Record& values, double duration, const Record& options) {
  return started<misc::VarTween>(options, object, values, duration);
}
Ref<misc::NumTween> FlxTween::num(double fromValue, double toValue, double duration, const Record& options,
                                  const Function& tweenFunction) {
  return started<misc::NumTween>(options, fromValue, toValue, duration, tweenFunction);
}
Ref<misc::ShakeTween> FlxTween::shake(const Ref<FlxSprite>& sprite, double intensity, double duration, int axes,
                                      const Record& options) {
  return started<misc::ShakeTween>(options, sprite, intensity, duration, axes);
}
// The sprite goes last here, as in color below, unlike in shake.
Ref<misc::AngleTween> FlxTween::angle(const Ref<FlxSprite>& sprite, double fromAngle, double toAngle, double duration,
                                      const Record& options) {
  return started<misc::AngleTween>(options, fromAngle, toAngle, duration, sprite);
}
Ref<misc::ColorTween> FlxTween::color(const Ref<FlxSprite>& sprite, double duration, int fromColor, int toColor,
                                      const Record& options) {
  return started<misc::ColorTween>(options, duration, fromColor, toColor, sprite);
}
Ref<motion::LinearMotion> FlxTween::linearMotion(const Ref<FlxObject>& object, double fromX, double fromY, double toX,
                                                 double toY, double durationOrSpeed, bool useDuration,
                                                 const Record& options) {
  return started<motion::LinearMotion>(options, object, fromX, fromY, toX, toY, durationOrSpeed, useDuration);
}
Ref<motion::QuadMotion> FlxTween::quadMotion(const Ref<FlxObject>& object, double fromX, double fromY, double controlX,
                                             double controlY, double toX, double toY, double durationOrSpeed,
                                             bool useDuration, const Record& options) {
  return started<motion::QuadMotion>(options, object, fromX, fromY, controlX, controlY, toX, toY, durationOrSpeed,
                                     useDuration);
}
Ref<motion::CubicMotion> FlxTween::cubicMotion(const Ref<FlxObject>& object, double fromX, double fromY, double aX,
                                               double aY, double bX, double bY, double toX, double toY, double duration,
                                               const Record& options) {
  return started<motion::CubicMotion>(options, object, fromX, fromY, aX, aY, bX, bY, toX, toY, duration);
}
Ref<motion::CircularMotion> FlxTween::circularMotion(const Ref<FlxObject>& object, double centerX, double centerY,
                                                     double radius, double angle, bool clockwise,
                                                     double durationOrSpeed, bool useDuration, const Record& options) {
  return started<motion::CircularMotion>(options, object, centerX, centerY, radius, angle, clockwise, durationOrSpeed,
                                         useDuration);
}
Ref<motion::LinearPath> FlxTween::linearPath(const Ref<FlxObject>& object, const Array<Ref<math::FlxBasePoint>>& points,
                                             double durationOrSpeed, bool useDuration, const Record& options) {
  return started<motion::LinearPath>(options, object, points, durationOrSpeed, useDuration);
}
Ref<motion::QuadPath> FlxTween::quadPath(const Ref<FlxObject>& object, const Array<Ref<math::FlxBasePoint>>& points,
                                         double durationOrSpeed, bool useDuration, const Record& options) {
  return started<motion::QuadPath>(options, object, points, durationOrSpeed, useDuration);
}

// Searches globalManager only; tweens registered with another manager are not reached. The same
// holds for completeTweensOf.
void FlxTween::cancelTweensOf(const Value& object, const Array<String>& fieldPaths) {
  globalManager->cancelTweensOf(object, fieldPaths);
}
void FlxTween::completeTweensOf(const Value& object, const Array<String>& fieldPaths) {
  globalManager->completeTweensOf(object, fieldPaths);
}

}  // namespace flixel::tweens
