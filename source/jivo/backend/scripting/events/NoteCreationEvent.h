// A note was created, and is about to get its graphics.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::game {
// Declared only, since the event just stores a reference; code that uses the note's members must
// include its header.
class Note;
}

namespace jivo::backend::scripting::events {

class NoteCreationEvent : public CancellableEvent {
 public:
  Ref<game::Note> note;
  int strumID = 0;  // lane: selects the colour
  // Null is a valid value here and in "animSuffix", while a null "noteSprite" stands for the
  // engine's value.
  OPTIONAL String noteType;
  int noteTypeID = 0;
  int strumLineID = 0;
  bool mustHit = false;
  String noteSprite;
  double noteScale = 0;
  OPTIONAL String animSuffix;

  // "strumID", "noteTypeID" and "strumLineID" are all integers, so the compiler doesn't notice if
  // they are swapped: the first is the lane, the last belongs to the strum line.
  Ref<NoteCreationEvent> recycle(const Ref<game::Note>& note, int strumID, const String& noteType, int noteTypeID,
                                 int strumLineID, bool mustHit, const String& noteSprite, double noteScale,
                                 const String& animSuffix) {
    recycleBase();
    this->note = note;
    this->strumID = strumID;
    this->noteType = noteType;
    this->noteTypeID = noteTypeID;
    this->strumLineID = strumLineID;
    this->mustHit = mustHit;
    this->noteSprite = noteSprite;
    this->noteScale = noteScale;
    this->animSuffix = animSuffix;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
