#pragma once

#include "jivo/editors/charter/CharterNote.h"

namespace jivo::editors::charter {

// Shows where a click would put a note, and where the dragged ones would land.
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
