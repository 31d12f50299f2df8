// The game, which doesn't try to catch up with the time that a new state took to load.
#pragma once

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "jivo/backend/scripting/Errors.h"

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
  // Keys that a script has switched off are the player's again once one has failed.
  void update() override {
    const Ref<flixel::input::keyboard::FlxKeyboard> keys = flixel::FlxG::keys;
    if (scripting::newestError > keysHeldSince_) keys->enabled = true;
    if (keys->enabled) keysHeldSince_ = scripting::newestError;
    FlxGame::update();
  }
  void onEnterFrame(openfl::events::Event* event = nullptr) override {
    if (std::exchange(skipNextTickUpdate, false)) startAnew();
    FlxGame::onEnterFrame(event);
  }
  Ref<flixel::FlxState> another(const Ref<flixel::FlxState>& state) override;

 private:
  int keysHeldSince_ = 0;
  void startAnew() { ticks = _total = getTicks(); }
};

}  // namespace jivo::backend::system
