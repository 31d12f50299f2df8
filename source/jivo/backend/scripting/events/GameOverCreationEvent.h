// The game-over screen is about to open with these settings.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class GameOverCreationEvent : public CancellableEvent {
 public:
  double x = 0;
  double y = 0;
  // A string here, whereas GameOverEvent has the character object in "character" and its ID in
  // "deathCharID".
  String character;
  bool player = false;
  String gameOverSong;
  double bpm = 0;
  String lossSFX;
  String retrySFX;

  // Four parameters are strings and three are doubles, so swapped arguments still compile. Keep
  // the order the same as in the calls, and assign each new field below, or it keeps the value of
  // the previous event.
  Ref<GameOverCreationEvent> recycle(double x, double y, const String& character, bool player,
                                     const String& gameOverSong, double bpm, const String& lossSFX,
                                     const String& retrySFX) {
    recycleBase();
    this->x = x;
    this->y = y;
    this->character = character;
    this->player = player;
    this->gameOverSong = gameOverSong;
    this->bpm = bpm;
    this->lossSFX = lossSFX;
    this->retrySFX = retrySFX;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
