// The song list is about to start a song.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class FreeplaySongSelectEvent : public CancellableEvent {
 public:
  // Neither string is OPTIONAL, so a script that sets one to null gets the engine's value.
  String song;
  String difficulty;
  bool opponentMode = false;
  bool coopMode = false;

  // There are no defaults: the caller states both modes each time, and none is left over from the
  // previous selection.
  Ref<FreeplaySongSelectEvent> recycle(const String& song, const String& difficulty, bool opponentMode, bool coopMode) {
    recycleBase();
    this->song = song;
    this->difficulty = difficulty;
    this->opponentMode = opponentMode;
    this->coopMode = coopMode;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
