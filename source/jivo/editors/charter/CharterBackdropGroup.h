#pragma once

#include "flixel/group/FlxTypedGroup.h"
#include "jivo/editors/charter/CharterBackdrop.h"

namespace flixel::graphics {
class FlxGraphic;
}

namespace jivo::editors::charter {

class CharterNoteGroup;
class CharterStrumLineGroup;

// The grid columns of all strum lines. In each frame, each visible note is added to the column that draws it.
class CharterBackdropGroup : public flixel::FlxTypedGroup {
 public:
  using Self = CharterBackdropGroup;
  void construct(const Ref<CharterStrumLineGroup>& strumLineGroup);

  Ref<CharterStrumLineGroup> strumLineGroup;
  Ref<CharterNoteGroup> notesGroup;
  Ref<flixel::graphics::FlxGraphic> __gridGraphic;
  double conductorSprY = 0;  // y position of the playhead
  double bottomLimitY = 0;   // y position of the end of the song
  bool sectionsVisible = true;
  bool beatsVisible = true;
  int strumlinesAmount = 0;
  Ref<CharterBackdrop> draggingObj;

  void update(double elapsed) override;
  void draw() override;
  virtual void createGrids(int amount = 0);
};

}  // namespace jivo::editors::charter
