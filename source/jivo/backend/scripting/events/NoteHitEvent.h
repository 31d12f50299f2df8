// A note was hit: all that the play state is about to do for it, each thing on its own.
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
  bool animCancelled = false;       // nobody sings
  bool strumGlowCancelled = false;  // the receptor stays dark
  bool deleteNote = true;
  bool unmuteVocals = true;
  bool enableCamZooming = true;
  bool autoHitLastSustain = true;
  bool misses = true;  // free for scripts
  bool countAsCombo = true;
  bool countScore = true;
  Null<bool> showRating;  // null: only the player's
  Ref<game::Note> note;
  PROPERTY_ACCESSORS(Ref<game::Character>, character);  // the first of those who sing
  OPTIONAL Array<Ref<game::Character>> characters;      // the line's own list
  bool player = false;
  OPTIONAL String noteType;
  String animSuffix;
  String ratingPrefix;  // round the names of the pictures
  String ratingSuffix;
  int direction = 0;
  int score = 0;
  Null<double> accuracy;  // 0 to 1; null: doesn't count
  double healthGain = 0;
  String rating = "sick";
  bool showSplash = false;
  double numScale = 0.5;
  bool numAntialiasing = true;
  double ratingScale = 0.7;
  bool ratingAntialiasing = true;
  Null<bool> forceAnim = true;

  // For scripts. The engine takes an empty one and fills it by name.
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
