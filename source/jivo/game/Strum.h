// Receptor: the arrow at which the notes of a lane arrive. The receptor positions these notes, and shows whether the
// lane's key is pressed.
#pragma once

#include "jivo/game/Note.h"

namespace jivo::game {

class Strum : public FlxSprite {
 public:
  void construct(double x = 0, double y = 0, const Value& simpleGraphic = {});

  Map<String, Value> extra = Map<String, Value>::make();  // not used by the engine
  String animSuffix = "";
  bool cpu = false;
  double lastHit = -5000;    // song time of the last hit, in milliseconds
  Null<double> scrollSpeed;  // for notes without a scrollSpeed of their own; null: the play state's scrollSpeed
  Null<double> noteAngle;    // for notes without a noteAngle of their own; null: the receptor's angle
  Array<Ref<FlxCamera>> lastDrawCameras = Array<Ref<FlxCamera>>::make();
  // Set by scripts to replace the player's keys: functions that get the strum line and return a bool.
  Function getPressed;
  Function getJustPressed;
  Function getJustReleased;

  static inline double N_WIDTHDIV2 = Note::swagWidth * 0.5;

  bool __getPressed(const Ref<StrumLine>& strumLine);
  bool __getJustPressed(const Ref<StrumLine>& strumLine);
  bool __getJustReleased(const Ref<StrumLine>& strumLine);
  double getScrollSpeed(const Ref<Note>& note = nullptr);
  double getNotesAngle(const Ref<Note>& note = nullptr);

  void update(double elapsed) override;
  void draw() override;
  virtual void updateNotePosition(const Ref<Note>& note);
  void updateNotePos(const Ref<Note>& note);
  void updateSustain(const Ref<Note>& note);
  virtual void updatePlayerInput(bool pressed, bool justPressed, bool justReleased);
  void press(double time);
  virtual void playAnim(const String& anim, bool force = true);
  virtual String getAnim();
};

}  // namespace jivo::game
