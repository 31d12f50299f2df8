// The framework's name on an empty screen, for as long as a breath; then the game. Any button skips it.
#pragma once

#include "flixel/FlxState.h"

namespace flixel::text {
class FlxText;
}

namespace flixel::system {

class FlxSplash : public FlxState {
 public:
  // A state, a class of states or a function that makes one.
  void construct(const Value& nextState = {}) {
    FlxState::construct();
    this->nextState = nextState;
  }

  static inline Value nextState;
  static inline bool muted = true;  // it makes no sound anyhow
  double duration = 1;              // in seconds
  void create() override;
  void update(double elapsed) override;

 protected:
  virtual void onComplete();

 private:
  Ref<text::FlxText> name_;
  double age_ = 0;
  bool over_ = false;
};

}  // namespace flixel::system
