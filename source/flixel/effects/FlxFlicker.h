// Makes an object blink: shows and hides it quickly for a while.
//
// An object has at most one flicker. If the object is destroyed, the flicker ends without a callback.
#pragma once

#include "runtime/runtime.h"

namespace flixel {
class FlxObject;
}
namespace flixel::util {
class FlxTimer;
}

namespace flixel::effects {

class FlxFlicker : public Object {
 public:
  using Self = FlxFlicker;

  // With a duration of 0, the object flickers until the flicker is stopped. If the object is flickering already,
  // "forceRestart" starts a new flicker; otherwise the running flicker is returned unchanged.
  static Ref<FlxFlicker> flicker(const Ref<FlxObject>& object, double duration = 1, double interval = 0.04,
                                 bool endVisibility = true, bool forceRestart = true,
                                 const Function& completionCallback = {}, const Function& progressCallback = {});
  static bool isFlickering(const Ref<FlxObject>& object);
  static void stopFlickering(const Ref<FlxObject>& object);

  Ref<FlxObject> object;
  bool endVisibility = true;
  double duration = 0;
  double interval = 0;
  Function completionCallback, progressCallback;
  Ref<util::FlxTimer> timer;

  virtual void stop();  // makes the object visible; completionCallback isn't called
  virtual void destroy();

 protected:
  virtual void start();
  virtual void flickerProgress(const Ref<util::FlxTimer>& timer);

 private:
  void release();
  static inline std::vector<Ref<FlxFlicker>> running_;
};

}  // namespace flixel::effects
