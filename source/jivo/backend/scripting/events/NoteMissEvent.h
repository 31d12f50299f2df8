// A note was missed, or a key was pressed without a note. The fields control what the play state does next.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::game {
class Character;
class Note;
}  // namespace jivo::game

namespace jivo::backend::scripting::events {

class NoteMissEvent : public CancellableEvent {
 public:
  using Self = NoteMissEvent;
  bool animCancelled = false;  // no character plays the miss animation or is stunned
  bool deleteNote = true;
  bool stunned = true;
  bool resetCombo = true;
  bool playMissSound = true;
  OPTIONAL Ref<game::Note> note;  // null if ghostMiss
  int score = 0;
  int misses = 0;  // number to add to the player's misses
  bool muteVocals = false;
  double healthGain = 0;
  String missSound;
  double missVolume = 0;
  bool ghostMiss = false;  // a key was pressed without a note
  bool gfSad = false;
  String gfSadAnim;
  bool forceGfAnim = false;
  Null<bool> forceAnim;
  String animSuffix;
  PROPERTY_ACCESSORS(Ref<game::Character>, character);  // the first of "characters"
  OPTIONAL Array<Ref<game::Character>> characters;      // characters that miss; the strum line's own array, not a copy
  int playerID = 0;                                     // index of the strum line; its ID if there is no note
  OPTIONAL String noteType;
  int direction = 0;
  Null<double> accuracy;  // 0 to 1; null: the miss doesn't count for the accuracy

  // Only scripts pass arguments. The engine calls recycle() without arguments, then sets the fields by name.
  Ref<NoteMissEvent> recycle(const Ref<game::Note>& note = nullptr, int score = 0, int misses = 0,
                             bool muteVocals = false, double healthGain = 0, const String& missSound = nullptr,
                             double missVolume = 0, bool ghostMiss = false, bool gfSad = false,
                             const String& gfSadAnim = nullptr, bool forceGfAnim = false, Null<bool> forceAnim = {},
                             const String& animSuffix = nullptr,
                             const Array<Ref<game::Character>>& characters = nullptr, int playerID = 0,
                             const String& noteType = nullptr, int direction = 0, Null<double> accuracy = {});

  void preventMissSound() { playMissSound = false; }
  void cancelMissSound() { preventMissSound(); }
  void preventResetCombo() { resetCombo = false; }
  void cancelResetCombo() { preventResetCombo(); }
  void preventStunned() { stunned = false; }
  void cancelStunned() { preventStunned(); }
  void preventAnim() { animCancelled = true; }
  void cancelAnim() { preventAnim(); }
  void preventDeletion() { deleteNote = false; }
  void cancelDeletion() { preventDeletion(); }
  void preventVocalsUnmute() { muteVocals = true; }
  void cancelVocalsUnmute() { preventVocalsUnmute(); }
  void preventVocalsMute() { muteVocals = false; }
  void cancelVocalsMute() { preventVocalsMute(); }
  Ref<game::Character> get_character();
  Ref<game::Character> set_character(const Ref<game::Character>& value);
};

}  // namespace jivo::backend::scripting::events
