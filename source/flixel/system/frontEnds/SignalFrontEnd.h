// FlxG.signals: what happens in the game, for those who aren't part of it.
#pragma once

#include "flixel/util/FlxTypedSignal.h"

namespace flixel::system::frontEnds {

using util::FlxTypedSignal;

class SignalFrontEnd : public Object {
 public:
  Ref<FlxTypedSignal> preStateSwitch = make<FlxTypedSignal>();
  Ref<FlxTypedSignal> postStateSwitch = make<FlxTypedSignal>();
  Ref<FlxTypedSignal> preStateCreate = make<FlxTypedSignal>();  // with the state
  Ref<FlxTypedSignal> gameResized = make<FlxTypedSignal>();     // with width and height
  Ref<FlxTypedSignal> preGameReset = make<FlxTypedSignal>();
  Ref<FlxTypedSignal> postGameReset = make<FlxTypedSignal>();
  Ref<FlxTypedSignal> preGameStart = make<FlxTypedSignal>();
  Ref<FlxTypedSignal> postGameStart = make<FlxTypedSignal>();
  Ref<FlxTypedSignal> preUpdate = make<FlxTypedSignal>();
  Ref<FlxTypedSignal> postUpdate = make<FlxTypedSignal>();
  Ref<FlxTypedSignal> preDraw = make<FlxTypedSignal>();
  Ref<FlxTypedSignal> postDraw = make<FlxTypedSignal>();
  Ref<FlxTypedSignal> focusGained = make<FlxTypedSignal>();
  Ref<FlxTypedSignal> focusLost = make<FlxTypedSignal>();
};

}  // namespace flixel::system::frontEnds
