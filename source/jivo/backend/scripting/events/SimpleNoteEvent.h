// A strum line is about to delete a note.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::game {
class Note;
}

namespace jivo::backend::scripting::events {

class SimpleNoteEvent : public CancellableEvent {
 public:
  Ref<game::Note> note;

  Ref<SimpleNoteEvent> recycle(const Ref<game::Note>& note) {
    recycleBase();
    this->note = note;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
