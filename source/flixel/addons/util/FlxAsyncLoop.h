// Splits a long loop into chunks, one for each frame (time slicing), so that the game doesn't freeze.
#pragma once

#include "flixel/FlxBasic.h"

namespace flixel::addons::util {

class FlxAsyncLoop : public FlxBasic {
 public:
  using Self = FlxAsyncLoop;
  void construct(int iterations = 0, const Function& callback = {}, int iterationsPerUpdate = 100) {
    visible = false;
    left_ = iterations;
    callback_ = callback;
    perUpdate_ = iterationsPerUpdate > 0 ? iterationsPerUpdate : 100;
  }
  bool started = false;
  bool finished = false;

  virtual void start() { started = started || !finished; }
  void update(double elapsed) override {
    FlxBasic::update(elapsed);
    if (!started || finished) return;
    for (int i = 0; i < perUpdate_ && left_ > 0 && callback_; ++i, --left_) callback_();
    finished = left_ <= 0 || !callback_;
  }
  void destroy() override {
    callback_ = nullptr;
    FlxBasic::destroy();
  }

 private:
  Function callback_;
  int left_ = 0, perUpdate_ = 100;
};

}  // namespace flixel::addons::util
