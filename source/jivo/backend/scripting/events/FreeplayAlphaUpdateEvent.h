// Opacity of the rows in the song list. The "Playing" values apply while the selected song is playing.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class FreeplayAlphaUpdateEvent : public CancellableEvent {
 public:
  double idleAlpha = 0;
  double idlePlayingAlpha = 0;
  double selectedAlpha = 0;
  double selectedPlayingAlpha = 0;
  double lerp = 0;  // speed at which the opacity changes: lerp ratio per 1/60 s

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
