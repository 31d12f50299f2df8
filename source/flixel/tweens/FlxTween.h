// Interpolates values over time, along an easing curve.
//
//   FlxTween::tween(sprite, {{"y", 20}, {"scale.x", 2}}, 0.5, {{"ease", Function(FlxEase::quadOut)}});
//
// Options, all optional: type, ease, framerate, onStart, onUpdate, onComplete (each called with the
// tween), startDelay, loopDelay. Start values are read when startDelay is over.
#pragma once

#include <cmath>

#include "flixel/tweens/FlxTweenType.h"
#include "runtime/runtime.h"

namespace flixel {
class FlxObject;
class FlxSprite;
}  // namespace flixel
namespace flixel::math {
class FlxBasePoint;
}
namespace flixel::tweens::misc {
class AngleTween;
class ColorTween;
class NumTween;
class ShakeTween;
class VarTween;
}  // namespace flixel::tweens::misc
namespace flixel::tweens::motion {
class CircularMotion;
class CubicMotion;
class LinearMotion;
class LinearPath;
class QuadMotion;
class QuadPath;
}  // namespace flixel::tweens::motion

namespace flixel::tweens {

class FlxTweenManager;

class FlxTween : public Object {
 public:
  using Self = FlxTween;
  FlxTween() { freeAfterFrame(); }
  void construct(const Record& options = {}, const Ref<FlxTweenManager>& manager = {});

  static Ref<FlxTweenManager> globalManager;
  // Copies of FlxTweenType's constants, because many scripts look for them here.
  static constexpr int PERSIST = FlxTweenType::PERSIST, LOOPING = FlxTweenType::LOOPING,
                       PINGPONG = FlxTweenType::PINGPONG, ONESHOT = FlxTweenType::ONESHOT,
                       BACKWARD = FlxTweenType::BACKWARD;

  // Changes numeric members of any object, through their setters. Names may be paths, such as "scale.x".
  static Ref<misc::VarTween> tween(const Value& object, const Record& values, double duration = 1,
                                   const Record& options = {});
  static Ref<misc::NumTween> num(double fromValue, double toValue, double duration = 1, const Record& options = {},
                                 const Function& tweenFunction = {});
  static Ref<misc::ShakeTween> shake(const Ref<FlxSprite>& sprite, double intensity = 0.05, double duration = 1,
                                     int axes = 0x11, const Record& options = {});
  static Ref<misc::AngleTween> angle(const Ref<FlxSprite>& sprite, double fromAngle, double toAngle,
                                     double duration = 1, const Record& options = {});
  static Ref<misc::ColorTween> color(const Ref<FlxSprite>& sprite, double duration, int fromColor, int toColor,
                                     const Record& options = {});
  // Move an object along a line, a curve or a path. Without useDuration, durationOrSpeed is in pixels per second.
  static Ref<motion::LinearMotion> linearMotion(const Ref<FlxObject>& object, double fromX, double fromY, double toX,
                                                double toY, double durationOrSpeed = 1, bool useDuration = true,
                                                const Record& options = {});
  static Ref<motion::QuadMotion> quadMotion(const Ref<FlxObject>& object, double fromX, double fromY, double controlX,
                                            double controlY, double toX, double toY, double durationOrSpeed = 1,
                                            bool useDuration = true, const Record& options = {});
  static Ref<motion::CubicMotion> cubicMotion(const Ref<FlxObject>& object, double fromX, double fromY, double aX,
                                              double aY, double bX, double bY, double toX, double toY,
                                              double duration = 1, const Record& options = {});
  static Ref<motion::CircularMotion> circularMotion(const Ref<FlxObject>& object, double centerX, double centerY,
                                                    double radius, double angle, bool clockwise,
                                                    double durationOrSpeed = 1, bool useDuration = true,
                                                    const Record& options = {});
  static Ref<motion::LinearPath> linearPath(const Ref<FlxObject>& object, const Array<Ref<math::FlxBasePoint>>& points,
                                            double durationOrSpeed = 1, bool useDuration = true,
                                            const Record& options = {});
  static Ref<motion::QuadPath> quadPath(const Ref<FlxObject>& object, const Array<Ref<math::FlxBasePoint>>& points,
                                        double durationOrSpeed = 1, bool useDuration = true,
                                        const Record& options = {});
  // If "fieldPaths" is given, only tweens of these members are affected.
  static void cancelTweensOf(const Value& object, const Array<String>& fieldPaths = {});
  static void completeTweensOf(const Value& object, const Array<String>& fieldPaths = {});

  Ref<FlxTweenManager> manager;
  PROPERTY(bool, active) = false;
  double duration = 0;
  Function ease;
  double framerate = 0;  // updates per second; 0: an update in every frame
  Function onStart, onUpdate, onComplete;
  PROPERTY(int, type) = FlxTweenType::ONESHOT;
  PROPERTY_ACCESSORS(double, percent);  // elapsed fraction of the duration, 0 to 1
  bool finished = false;
  double scale = 0;  // progress after easing: 0 is the start, 1 the end
  bool backward = false;
  int executions = 0;
  PROPERTY(double, startDelay) = 0;
  PROPERTY(double, loopDelay) = 0;
  PROPERTY_READER(double, time);

  virtual Ref<FlxTween> start();
  virtual void cancel();       // stops at the current values, without calling onComplete
  virtual void cancelChain();  // also cancels the tweens added by then()
  virtual void update(double elapsed);
  virtual void finish();
  virtual void destroy();
  // Adds a tween that starts when this tween is complete. If several tweens are added, they run one after another.
  // Returns this tween.
  virtual Ref<FlxTween> then(const Ref<FlxTween>& tween);
  virtual Ref<FlxTween> wait(double delay);
  // Whether the tween changes "object"; with "field", whether it changes this member of the object.
  virtual bool isTweenOf(const Value& object, const String& field = nullptr);
  HIDDEN virtual Value target() const { return {}; }  // the object that the tween changes; null if there is none
  HIDDEN bool listed = false;       // was added to its manager before, so add() must check for duplicates
  HIDDEN bool justStarted = false;  // since the manager's last update began
  HIDDEN bool isEndless() const { return type.value & (FlxTweenType::LOOPING | FlxTweenType::PINGPONG); }

  virtual bool set_active(bool value) { return active.value = value; }
  virtual int set_type(int value);
  virtual double get_percent() { return duration > 0 ? time / duration : finished; }
  virtual double set_percent(double value);
  virtual double set_startDelay(double value);
  virtual double set_loopDelay(double value);
  double get_time() { return std::fmax(0, clock_ - delay()); }

 protected:
  virtual void begin() {}  // called when the delay is over, to read start values
  virtual void apply() {}  // called when "scale" has changed, to write the tweened values

 private:
  bool attempt(void (FlxTween::*step)());
  double delay() const { return executions > 0 ? loopDelay.value : startDelay.value; }
  double clock_ = 0;  // seconds since the start of this execution, including its delay
  int step_ = -1;     // index of the last update, counted from the start; used if "framerate" is set
  bool begun_ = false;
  std::vector<Ref<FlxTween>> chained_;
  Ref<FlxTween> next_;  // the tween of chained_ that was started after this tween
};

}  // namespace flixel::tweens
