#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace flixel::sound {
class FlxSound;
}

namespace jivo::backend::scripting::events::dialogue {

// The dialogue box is about to open a speech bubble for the next line.
class DialogueBoxPlayBubbleEvent : public CancellableEvent {
 public:
  String bubble;
  String suffix;  // the opening animation is bubble + suffix
  String text;
  OPTIONAL Array<Record> format;
  double speed = 0;                                            // typing speed, in seconds per letter
  OPTIONAL Ref<flixel::sound::FlxSound> customSFX;             // null: the dialogue box's own sound
  OPTIONAL Array<Ref<flixel::sound::FlxSound>> customTypeSFX;  // null: the dialogue box's own sounds
  bool setTextAfter = false;                                   // the text waits for the opening animation
  bool allowDefault = false;                                   // whether the dialogue box's own sound may play

  Ref<DialogueBoxPlayBubbleEvent> recycle(const String& bubble, const String& suffix, const String& text,
                                          const Array<Record>& format, double speed,
                                          const Ref<flixel::sound::FlxSound>& customSFX,
                                          const Array<Ref<flixel::sound::FlxSound>>& customTypeSFX, bool setTextAfter,
                                          bool allowDefault) {
    recycleBase();
    this->bubble = bubble;
    this->suffix = suffix;
    this->text = text;
    this->format = format;
    this->speed = speed;
    this->customSFX = customSFX;
    this->customTypeSFX = customTypeSFX;
    this->setTextAfter = setTextAfter;
    this->allowDefault = allowDefault;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events::dialogue
