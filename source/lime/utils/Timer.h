// Calls "run" repeatedly from the main loop: at most once per frame, even if the interval is shorter.
#pragma once

#include "runtime/runtime.h"

namespace lime::utils {

class Timer : public Object {
 public:
  Function run;

  void construct(double milliseconds);
  void stop();
  static Ref<Timer> delay(const Function& function, int milliseconds);  // calls the function once
  static double stamp();                                                // seconds since the program's start

  HIDDEN static void runAll();
  HIDDEN static void stopAll();

 private:
  double interval_ = 0;
  double due_ = 0;
  bool running_ = false;
};

}  // namespace lime::utils
