// Updates the timers that run. The list may be taken out and given back: timers in it stand still.
#pragma once

#include "flixel/FlxBasic.h"
#include "flixel/util/ChangingList.h"

namespace flixel::util {

class FlxTimer;

class FlxTimerManager : public FlxBasic {
 public:
  Array<Ref<FlxTimer>> _timers = Array<Ref<FlxTimer>>::make();

  void update(double elapsed) override;
  void destroy() override;
  virtual void add(const Ref<FlxTimer>& timer);
  virtual void remove(const Ref<FlxTimer>& timer);
  // Runs all that end by themselves to their end now.
  virtual void completeAll();
  virtual void clear();
  void forEach(const Function& function);

 private:
  ChangingList<FlxTimer> walk_;
};

}  // namespace flixel::util
