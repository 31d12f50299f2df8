// A note near its time is about to be updated: comes for each of them in every frame.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::game {
class Note;
class Strum;
}  // namespace jivo::game

namespace jivo::backend::scripting::events {

class NoteUpdateEvent : public CancellableEvent {
 public:
  bool __updateHitWindow = true;  // whether it can be hit is looked at anew
  bool __autoCPUHit = true;       // the computer may hit it
  bool __reposNote = true;        // the receptor places it
  Ref<game::Note> note;
  double elapsed = 0;  // seconds
  OPTIONAL Ref<game::Strum> strum;

  Ref<NoteUpdateEvent> recycle(const Ref<game::Note>& note, double elapsed, const Ref<game::Strum>& strum) {
    recycleBase();
    this->note = note;
    this->elapsed = elapsed;
    this->strum = strum;
    __updateHitWindow = __autoCPUHit = __reposNote = true;
    return this;
  }

  void cancelWindowUpdate() { __updateHitWindow = false; }
  void preventWindowUpdate() { cancelWindowUpdate(); }
  void cancelAutoCPUHit() { __autoCPUHit = false; }
  void preventAutoCPUHit() { cancelAutoCPUHit(); }
  void cancelPositionUpdate() { __reposNote = false; }
  void preventPositionUpdate() { cancelPositionUpdate(); }
};

}  // namespace jivo::backend::scripting::events
