#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace flixel::sound {
class FlxSound;
}

namespace jivo::backend::scripting::events::dialogue {

// The dialogue box is about to clear its text, or to show a new text letter by letter.
class DialogueBoxSetTextEvent : public CancellableEvent {
 public:
  String text;
  OPTIONAL Array<Record> format;
  Null<double> speed;                                          // typing speed, in seconds per letter
  OPTIONAL Array<Ref<flixel::sound::FlxSound>> customTypeSFX;  // null: the dialogue box's own sounds

  Ref<DialogueBoxSetTextEvent> recycle(const String& text, const Array<Record>& format, Null<double> speed,
                                       const Array<Ref<flixel::sound::FlxSound>>& customTypeSFX) {
    recycleBase();
    this->text = text;
    this->format = format;
    this->speed = speed;
    this->customTypeSFX = customTypeSFX;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events::dialogue
