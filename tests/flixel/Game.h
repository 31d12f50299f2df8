// A game without a window whose clock the test turns, frame by frame.
#pragma once

#include <memory>

#include <gtest/gtest.h>

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/FlxSprite.h"
#include "flixel/FlxSubState.h"
#include "flixel/group/FlxTypedSpriteGroup.h"
#include "lime/utils/Assets.h"
#include "openfl/display/BitmapData.h"
#include "openfl/display/Stage.h"

namespace flixel {

class GameTest : public testing::Test {
 protected:
  GameTest() {
    if (!lime::utils::Assets::cache) lime::utils::Assets::start();
    stage->resize(640, 360);
    game = make<FlxGame>(640, 360, Value(), 60, 60, true);
    // The function holds the counter by a pointer of its own, so it can still read it when the
    // test object is gone.
    game->getTimer = Function([now = now] { return *now; });
    game->_startTime = 0;
    stage->addChild(game);
  }
  ~GameTest() override {
    if (Ref<FlxState> last = FlxG::state) last->destroy();
    FlxG::game = nullptr;
    stage->removeChildren();
  }

  // Lets the game run into this state.
  void start(const Ref<FlxState>& state) {
    // Without a running state the request is written into the game itself; the frame below then
    // brings up the state in either case.
    if (FlxG::state)
      FlxG::switchState(state);
    else
      game->_requestedState = state;
    frame();
  }
  // The clock moves first, so that the game's timer already shows the new time during this frame.
  // frame(0) runs a frame in which no time passes.
  void frame(int milliseconds = 20) {
    *now += milliseconds;
    stage->nextFrame(milliseconds);
    Heap::endFrame();
  }

  std::shared_ptr<int> now = std::make_shared<int>(0);
  Ref<openfl::display::Stage> stage = make<openfl::display::Stage>();
  Ref<FlxGame> game;
};

}  // namespace flixel
