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
  auto& pads = flixel::FlxG::gamepads;
  int count = pads->numActiveGamepads;
  Ref<PlayerSettings> players[] = {player1, player2};
  for (int pad = 0; pad < 2 && pad < count; ++pad) {
    if (!pads->getByID(pad)) throwValue("Unexpected null gamepad. id:"_s + Value(pad).toString());
    players[pad]->controls->addDefaultGamepad(pad);
  }
}

void PlayerSettings::reset() {
  player1 = nullptr;
  player2 = nullptr;
  numPlayers = 0;
}

}  // namespace jivo::options
