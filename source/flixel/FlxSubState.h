#pragma once

#include "flixel/FlxState.h"

namespace flixel {

class FlxSubState : public FlxState {
 public:
  using Self = FlxSubState;
  void construct(int bgColor = 0);

  Function openCallback;
  Function closeCallback;
  Ref<FlxState> _parentState;  // state that opened it; null while it is closed
  bool _created = false;       // create() was called; opening it again doesn't repeat that

  // Requests that the parent state closes it: see FlxState::tryUpdate().
  virtual void close();
  void draw() override;
  void destroy() override;
  int get_bgColor() override { return bgColor_; }
  int set_bgColor(int value) override { return bgColor_ = value; }

 private:
  int bgColor_ = 0;
};

}  // namespace flixel
