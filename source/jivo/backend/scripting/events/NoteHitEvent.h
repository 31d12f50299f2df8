// A note was hit. The fields control what the play state does next.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::game {
class Character;
class Note;
}  // namespace jivo::game

namespace jivo::backend::scripting::events {

class NoteHitEvent : public CancellableEvent {
 public:
  using Self = NoteHitEvent;
  bool animCancelled = false;       // no character sings
  bool strumGlowCancelled = false;  // the receptor stays dark
  bool deleteNote = true;
  bool unmuteVocals = true;
  bool enableCamZooming = true;
  bool autoHitLastSustain = true;
  bool misses = true;  // not used by the engine
  bool countAsCombo = true;
  bool countScore = true;
  Null<bool> showRating;  // null: only if "player" is true
  Ref<game::Note> note;
  PROPERTY_ACCESSORS(Ref<game::Character>, character);  // the first of "characters"
  OPTIONAL Array<Ref<game::Character>> characters;      // characters that sing; the strum line's own array, not a copy
  bool player = false;
  OPTIONAL String noteType;
  String animSuffix;
  String ratingPrefix;  // prepended to the names of the rating and combo images
  String ratingSuffix;
  int direction = 0;
  int score = 0;
  Null<double> accuracy;  // 0 to 1; null: the hit doesn't count for the accuracy
  double healthGain = 0;
  String rating = "sick";
  bool showSplash = false;
  double numScale = 0.5;
  bool numAntialiasing = true;
  double ratingScale = 0.7;
  bool ratingAntialiasing = true;
  Null<bool> forceAnim = true;

  // Only scripts pass arguments. The engine calls recycle() without arguments, then sets the fields by name.
  Ref<NoteHitEvent> recycle(Null<bool> misses = {}, Null<bool> countAsCombo = {}, Null<bool> countScore = {},
                            Null<bool> showRating = {}, const Ref<game::Note>& note = nullptr,
                            const Array<Ref<game::Character>>& characters = nullptr, bool player = false,
                            const String& noteType = nullptr, const String& animSuffix = nullptr,
                            const String& ratingPrefix = "", const String& ratingSuffix = "", int direction = 0,
                            int score = 0, Null<double> accuracy = {}, double healthGain = 0,
                            const String& rating = "sick", bool showSplash = false, double numScale = 0.5,
                            bool numAntialiasing = true, double ratingScale = 0.7, bool ratingAntialiasing = true,
                            bool forceAnim = true);

  void preventAnim() { animCancelled = true; }
  void cancelAnim() { preventAnim(); }
  void preventDeletion() { deleteNote = false; }
  void cancelDeletion() { preventDeletion(); }
  void preventVocalsUnmute() { unmuteVocals = false; }
  void cancelVocalsUnmute() { preventVocalsUnmute(); }
  void preventVocalsMute() { unmuteVocals = true; }
  void cancelVocalsMute() { preventVocalsMute(); }
  void preventCamZooming() { enableCamZooming = false; }
  void cancelCamZooming() { preventCamZooming(); }
  void preventLastSustainHit() { autoHitLastSustain = false; }
  void cancelLastSustainHit() { preventLastSustainHit(); }
  void preventStrumGlow() { strumGlowCancelled = true; }
  void cancelStrumGlow() { preventStrumGlow(); }
  Ref<game::Character> get_character();
  Ref<game::Character> set_character(const Ref<game::Character>& value);
};

}  // namespace jivo::backend::scripting::events
