// How visible the entries of the song list are, at rest and while the chosen song plays.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class FreeplayAlphaUpdateEvent : public CancellableEvent {
 public:
  double idleAlpha = 0;
  double idlePlayingAlpha = 0;
  double selectedAlpha = 0;
  double selectedPlayingAlpha = 0;
  double lerp = 0;  // share of the way in a frame

  Ref<FreeplayAlphaUpdateEvent> recycle(double idleAlpha, double idlePlayingAlpha, double selectedAlpha,
                                        double selectedPlayingAlpha, double lerp) {
    recycleBase();
    this->idleAlpha = idleAlpha;
    this->idlePlayingAlpha = idlePlayingAlpha;
    this->selectedAlpha = selectedAlpha;
    this->selectedPlayingAlpha = selectedPlayingAlpha;
    this->lerp = lerp;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
