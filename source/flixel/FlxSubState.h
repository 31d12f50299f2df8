#pragma once

#include "flixel/FlxState.h"

namespace flixel {

class FlxSubState : public FlxState {
 public:
  using Self = FlxSubState;
  void construct(int bgColor = 0);

  Function openCallback;
  Function closeCallback;
  Ref<FlxState> _parentState;  // the state that opened this sub-state; null while this sub-state is closed
  bool _created = false;       // create() was called; it isn't called again when this sub-state reopens

  // Requests that the parent state closes this sub-state: see FlxState::tryUpdate().
  virtual void close();
  void draw() override;
  void destroy() override;
  int get_bgColor() override { return bgColor_; }
  int set_bgColor(int value) override { return bgColor_ = value; }

 private:
  int bgColor_ = 0;
};

}  // namespace flixel
