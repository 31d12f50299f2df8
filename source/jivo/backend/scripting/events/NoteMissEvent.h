// A note went by, or a lane was pressed without one: all that the play state is about to do for it.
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
  bool animCancelled = false;  // nobody shows it, nor is stunned
  bool deleteNote = true;
  bool stunned = true;
  bool resetCombo = true;
  bool playMissSound = true;
  OPTIONAL Ref<game::Note> note;  // null: there was none
  int score = 0;
  int misses = 0;  // how many it counts for
  bool muteVocals = false;
  double healthGain = 0;
  String missSound;
  double missVolume = 0;
  bool ghostMiss = false;  // there was no note
  bool gfSad = false;
  String gfSadAnim;
  bool forceGfAnim = false;
  Null<bool> forceAnim;
  String animSuffix;
  PROPERTY_ACCESSORS(Ref<game::Character>, character);  // the first of those who miss
  OPTIONAL Array<Ref<game::Character>> characters;      // the line's own list
  int playerID = 0;                                     // place of the line
  OPTIONAL String noteType;
  int direction = 0;
  Null<double> accuracy;  // 0 to 1; null: doesn't count

  // For scripts. The engine takes an empty one and fills it by name.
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
