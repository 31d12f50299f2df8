// A note near its receptor is about to be updated. Sent for each such note in every frame.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::game {
class Note;
class Strum;
}  // namespace jivo::game

namespace jivo::backend::scripting::events {

class NoteUpdateEvent : public CancellableEvent {
 public:
  bool __updateHitWindow = true;  // update the note's canBeHit and tooLate
  bool __autoCPUHit = true;       // if the computer plays the strum line, it may hit the note
  bool __reposNote = true;        // move the note to its position relative to the receptor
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
