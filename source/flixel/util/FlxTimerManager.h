// Updates the active timers. The list may be replaced by another one: its timers are then paused until it is restored.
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
  // Completes all timers at once, except endless ones.
  virtual void completeAll();
  virtual void clear();
  void forEach(const Function& function);

 private:
  SafeIterator<FlxTimer> walk_;
};

}  // namespace flixel::util
