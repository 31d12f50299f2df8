/*
 * Refills the reused hit event and maps its "character" property to the list of characters.
 * recycle() first resets the state shared by all events, then copies its arguments, and last
 * resets the switches that have no parameter. The property has no storage of its own, so it
 * follows each change of "characters".
 */
#include "jivo/backend/scripting/events/NoteHitEvent.h"

#include "jivo/game/Character.h"

namespace jivo::backend::scripting::events {

Ref<NoteHitEvent> NoteHitEvent::recycle(Null<bool> misses, Null<bool> countAsCombo, Null<bool> countScore,
                                        Null<bool> showRating, const Ref<game::Note>& note,
                                        const Array<Ref<game::Character>>& characters, bool player,
                                        const String& noteType, const String& animSuffix, const String& ratingPrefix,
                                        const String& ratingSuffix, int direction, int score, Null<double> accuracy,
                                        double healthGain, const String& rating, bool showSplash, double numScale,
                                        bool numAntialiasing, double ratingScale, bool ratingAntialiasing,
                                        bool forceAnim) {
  recycleBase();
  // Null, which is also the default of these three parameters, means true.
  this->misses = misses.value_or(true);
  this->countAsCombo = countAsCombo.value_or(true);
  this->countScore = countScore.value_or(true);
  // Stays null if not given, because null has its own meaning here: the decision then depends on
  // "player".
  this->showRating = showRating;
  this->note = note;
  this->characters = characters;
  this->player = player;
  this->noteType = noteType;
  this->animSuffix = animSuffix;
  this->ratingPrefix = ratingPrefix;
  this->ratingSuffix = ratingSuffix;
  this->direction = direction;
  this->score = score;
  this->accuracy = accuracy;
  this->healthGain = healthGain;
  this->rating = rating;
  this->showSplash = showSplash;
  this->numScale = numScale;
  this->numAntialiasing = numAntialiasing;
  this->ratingScale = ratingScale;
  this->ratingAntialiasing = ratingAntialiasing;
  this->forceAnim = forceAnim;
  // These switches have no parameter, so they are reset here. Otherwise a script's
  // preventDeletion() for one note would also keep the next one.
  animCancelled = strumGlowCancelled = false;
  deleteNote = unmuteVocals = enableCamZooming = autoHitLastSustain = true;
  return this;
}

Ref<game::Character> NoteHitEvent::get_character() { return characters.first(); }

Ref<game::Character> NoteHitEvent::set_character(const Ref<game::Character>& value) {
  // Assigns a new list with one entry instead of writing into the old one, which belongs to the
  // strum line: the change then applies to this event only.
  characters = {value};
  return value;
}

}  // namespace jivo::backend::scripting::events
