/*
 * Refills the reused miss event and maps its "character" property to the list of characters. As
 * for a hit, the shared state is reset first, then the arguments are copied, then the switches
 * without a parameter get their defaults.
 */
#include "jivo/backend/scripting/events/NoteMissEvent.h"

#include "jivo/game/Character.h"

namespace jivo::backend::scripting::events {

Ref<NoteMissEvent> NoteMissEvent::recycle(const Ref<game::Note>& note, int score, int misses, bool muteVocals,
                                          double healthGain, const String& missSound, double missVolume, bool ghostMiss,
                                          bool gfSad, const String& gfSadAnim, bool forceGfAnim, Null<bool> forceAnim,
                                          const String& animSuffix, const Array<Ref<game::Character>>& characters,
                                          int playerID, const String& noteType, int direction, Null<double> accuracy) {
  recycleBase();
  this->note = note;
  this->score = score;
  // A count, unlike the flag of the same name in NoteHitEvent. It is 0 after recycle() without
  // arguments.
  this->misses = misses;
  this->muteVocals = muteVocals;
  this->healthGain = healthGain;
  this->missSound = missSound;
  this->missVolume = missVolume;
  this->ghostMiss = ghostMiss;
  this->gfSad = gfSad;
  this->gfSadAnim = gfSadAnim;
  this->forceGfAnim = forceGfAnim;
  this->forceAnim = forceAnim;
  this->animSuffix = animSuffix;
  this->characters = characters;
  this->playerID = playerID;
  this->noteType = noteType;
  this->direction = direction;
  this->accuracy = accuracy;
  animCancelled = false;
  // Undoes calls such as preventStunned() or preventResetCombo() from the previous miss.
  // "muteVocals" isn't among them because it is a parameter.
  deleteNote = stunned = resetCombo = playMissSound = true;
  return this;
}

Ref<game::Character> NoteMissEvent::get_character() { return characters.first(); }

Ref<game::Character> NoteMissEvent::set_character(const Ref<game::Character>& value) {
  // A new list, so that the strum line's own array keeps its characters.
  characters = {value};
  return value;
}

}  // namespace jivo::backend::scripting::events
