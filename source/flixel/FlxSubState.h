#pragma once

#include "flixel/FlxState.h"

namespace flixel {

class FlxSubState : public FlxState {
 public:
  using Self = FlxSubState;
  void construct(int bgColor = 0);

  Function openCallback;
  Function closeCallback;
  Ref<FlxState> _parentState;  // that opened it, while it is open
  bool _created = false;       // reopening it doesn't create it again

  // Asks the opener to drop it at its next step.
  virtual void close();
  void draw() override;
  void destroy() override;
  int get_bgColor() override { return bgColor_; }
  int set_bgColor(int value) override { return bgColor_ = value; }

 private:
  int bgColor_ = 0;
};

}  // namespace flixel
