#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::game {
class Character;
}

namespace jivo::backend::scripting::events {

// The player has lost. The game-over screen gets all fields except "character", which is the character that died.
class GameOverEvent : public CancellableEvent {
 public:
  double x = 0, y = 0;
  OPTIONAL Ref<game::Character> character;  // null if there is none
  String deathCharID;
  bool isPlayer = false;
  String gameOverSong, lossSFX, retrySFX;

  Ref<GameOverEvent> recycle(double x, double y, const Ref<game::Character>& character, const String& deathCharID,
                             bool isPlayer, const String& gameOverSong, const String& lossSFX, const String& retrySFX) {
    recycleBase();
    this->x = x;
    this->y = y;
    this->character = character;
    this->deathCharID = deathCharID;
    this->isPlayer = isPlayer;
    this->gameOverSong = gameOverSong;
    this->lossSFX = lossSFX;
    this->retrySFX = retrySFX;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
