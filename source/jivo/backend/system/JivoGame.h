// The game, which doesn't try to catch up with the time that a new state took to load.
#pragma once

#include "flixel/FlxGame.h"

namespace openfl::events {
class KeyboardEvent;
}

namespace jivo::backend::system {

class JivoGame : public flixel::FlxGame {
 public:
  bool skipNextTickUpdate = false;

  void switchState() override {
    FlxGame::switchState();
    draw();  // brings the new pictures to the graphics card
    startAnew();
    skipNextTickUpdate = true;
  }
  void create(openfl::events::Event* event = nullptr) override;
  void update() override;
  void onEnterFrame(openfl::events::Event* event = nullptr) override {
    if (std::exchange(skipNextTickUpdate, false)) startAnew();
    FlxGame::onEnterFrame(event);
  }
  Ref<flixel::FlxState> another(const Ref<flixel::FlxState>& state) override;

 private:
  void wakeKeys(openfl::events::KeyboardEvent* event);
  int keysHeldSince_ = 0;
  void startAnew() { ticks = _total = getTicks(); }
};

}  // namespace jivo::backend::system
