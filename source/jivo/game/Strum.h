// A receptor: where the notes of a lane arrive. It places them, and shows whether its lane is pressed.
#pragma once

#include "jivo/game/Note.h"

namespace jivo::game {

class Strum : public FlxSprite {
 public:
  void construct(double x = 0, double y = 0, const Value& simpleGraphic = {});

  Map<String, Value> extra = Map<String, Value>::make();  // free for scripts
  String animSuffix = "";
  bool cpu = false;
  double lastHit = -5000;  // song time
  // For notes that say nothing themselves; null: the play state's speed, the receptor's own angle.
  Null<double> scrollSpeed;
  Null<double> noteAngle;
  Array<Ref<FlxCamera>> lastDrawCameras = Array<Ref<FlxCamera>>::make();
  // Called with the line, in place of the player's controls.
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
