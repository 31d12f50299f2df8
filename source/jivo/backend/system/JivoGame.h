// The game. Doesn't count the loading time of a new state as elapsed time.
#pragma once

#include "flixel/FlxGame.h"

namespace jivo::backend::system {

class JivoGame : public flixel::FlxGame {
 public:
  bool skipNextTickUpdate = false;

  void switchState() override {
    FlxGame::switchState();
    draw();  // before resetClock(), because uploading the new textures to the GPU takes time
    resetClock();
    skipNextTickUpdate = true;
  }
  void onEnterFrame(openfl::events::Event* event = nullptr) override {
    if (std::exchange(skipNextTickUpdate, false)) resetClock();
    FlxGame::onEnterFrame(event);
  }
  Ref<flixel::FlxState> recreate(const Ref<flixel::FlxState>& state) override;

 private:
  void resetClock() { ticks = _total = getTicks(); }
};

}  // namespace jivo::backend::system
