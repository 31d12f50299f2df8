#include "jivo/options/PlayerSettings.h"

#include "flixel/FlxG.h"
#include "flixel/input/gamepad/FlxGamepadManager.h"

namespace jivo::options {

void PlayerSettings::construct(int id, const Ref<KeyboardScheme>& scheme) {
  this->id = id;
  controls = make<Controls>("player"_s + Value(id).toString(), scheme);
}

void PlayerSettings::init() {
  if (!solo) solo = make<PlayerSettings>(0, KeyboardScheme::Solo());
  if (!player1) {
    player1 = make<PlayerSettings>(0, KeyboardScheme::Duo(true));
    ++numPlayers;
  }
  if (!player2) {
    player2 = make<PlayerSettings>(0, KeyboardScheme::Duo(false));
    ++numPlayers;
  }
  // Gamepad 0 may be missing although gamepad 1 is connected: a gamepad keeps its number when another is unplugged.
  if (flixel::FlxG::gamepads->getByID(0)) player1->controls->addDefaultGamepad(0);
  if (flixel::FlxG::gamepads->getByID(1)) player2->controls->addDefaultGamepad(1);
}

void PlayerSettings::reset() {
  player1 = nullptr;
  player2 = nullptr;
  numPlayers = 0;
}

}  // namespace jivo::options
