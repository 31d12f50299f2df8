#pragma once

#include "jivo/editors/charter/CharterNote.h"

namespace jivo::editors::charter {

// Preview of the note that a click would add, and of the positions at which dragged notes would be dropped.
class CharterNoteHoverer : public CharterNote {
 public:
  using Self = CharterNoteHoverer;
  void construct();

  bool showHoverer = false;
  Ref<flixel::FlxBasePoint> __mousePos;

  void destroy() override;
  void update(double elapsed) override;
  void draw() override;
};

}  // namespace jivo::editors::charter
