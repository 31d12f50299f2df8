#pragma once

#include "jivo/editors/charter/CharterNote.h"

namespace jivo::editors::charter {

// Fades deleted notes out, and shows a bin at the mouse while the right button is held to delete notes.
class CharterDeleteAnim : public CharterNote {
 public:
  using Self = CharterDeleteAnim;
  void construct();

  Ref<flixel::FlxSprite> garbageIcon;
  Ref<flixel::FlxSprite> garbageCircle;
  Array<Record> deleteNotes = Array<Record>::make();  // deleted notes to animate; fields: "note", "time" (seconds left)
  double deleteTime = 0.4;
  double __garbageAlpha = 0;
  double __deletionTimer = 0.1;
  Ref<flixel::FlxBasePoint> __mousePos;

  void destroy() override;
  void update(double elapsed) override;
  void draw() override;
};

}  // namespace jivo::editors::charter
