// Updates the active timers. If the list is replaced, the timers in the old list are paused until that list is assigned
// again.
#pragma once

#include "flixel/FlxBasic.h"
#include "flixel/util/SafeIterator.h"

namespace flixel::util {

class FlxTimer;

class FlxTimerManager : public FlxBasic {
 public:
  Array<Ref<FlxTimer>> _timers = Array<Ref<FlxTimer>>::make();

  void update(double elapsed) override;
  void destroy() override;
  virtual void add(const Ref<FlxTimer>& timer);
  virtual void remove(const Ref<FlxTimer>& timer);
  // Completes all timers at once, except endless timers.
  virtual void completeAll();
  virtual void clear();
  void forEach(const Function& function);

 private:
  SafeIterator<FlxTimer> walk_;
};

}  // namespace flixel::util
