#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::system::interfaces {

// Receives steps, beats and measures. The song clock calls the open screens, and these call their members.
class IBeatReceiver {
 public:
  virtual void measureHit(int curMeasure) = 0;
  virtual void beatHit(int curBeat) = 0;
  virtual void stepHit(int curStep) = 0;
  // While the current state returns true, the song clock stands still.
  HIDDEN virtual bool holdsConductor() const { return false; }

 protected:
  ~IBeatReceiver() = default;
};

}  // namespace jivo::backend::system::interfaces
