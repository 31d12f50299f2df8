// Splash screen: shows the framework's name for a moment, then opens the next state. Any key or click skips it.
#pragma once

#include "flixel/FlxState.h"

namespace flixel::text {
class FlxText;
}

namespace flixel::system {

class FlxSplash : public FlxState {
 public:
  // "nextState" is a state, the class of a state, or a function that creates a state.
  void construct(const Value& nextState = {}) {
    FlxState::construct();
    this->nextState = nextState;
  }

  static inline Value nextState;
  static inline bool muted = true;  // no effect: the splash screen has no sound
  double duration = 1;              // in seconds
  void create() override;
  void update(double elapsed) override;
  virtual void onComplete();  // opens the next state

 private:
  Ref<text::FlxText> name_;
  double age_ = 0;
  bool finished_ = false;
};

}  // namespace flixel::system
