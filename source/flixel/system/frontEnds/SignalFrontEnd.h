// FlxG.signals: events of the game loop, for code outside of the states.
#pragma once

#include "flixel/util/FlxTypedSignal.h"

namespace flixel::system::frontEnds {

using util::FlxTypedSignal;

class SignalFrontEnd : public Object {
 public:
  Ref<FlxTypedSignal> preStateSwitch = make<FlxTypedSignal>();
  Ref<FlxTypedSignal> postStateSwitch = make<FlxTypedSignal>();
  Ref<FlxTypedSignal> preStateCreate = make<FlxTypedSignal>();  // called with the state
  Ref<FlxTypedSignal> gameResized = make<FlxTypedSignal>();     // called with width and height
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
