#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::system::interfaces {

// What moves with the music. The song clock tells the open screens, which tell their members.
class IBeatReceiver {
 public:
  virtual void measureHit(int curMeasure) = 0;
  virtual void beatHit(int curBeat) = 0;
  virtual void stepHit(int curStep) = 0;
  // A screen that returns true makes the song clock stand still.
  HIDDEN virtual bool holdsConductor() const { return false; }

 protected:
  ~IBeatReceiver() = default;
};

}  // namespace jivo::backend::system::interfaces
