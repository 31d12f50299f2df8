#pragma once

#include "flixel/addons/display/FlxBackdrop.h"
#include "flixel/group/FlxTypedGroup.h"
#include "jivo/editors/charter/CharterStrumline.h"

namespace jivo::editors::charter {

// The grid column of one strum line: squares, waveform, notes, separators of beats and measures, and the playhead.
class CharterBackdrop : public flixel::FlxTypedGroup {
 public:
  using Self = CharterBackdrop;
  void construct(const Value& gridGraphic);

  Ref<flixel::addons::display::FlxBackdrop> gridBackDrop;
  Ref<flixel::FlxSprite> topLimit;
  Ref<flixel::FlxSprite> topSeparator;
  Ref<flixel::FlxSprite> bottomLimit;
  Ref<flixel::FlxSprite> bottomSeparator;
  Ref<flixel::FlxSprite> waveformSprite;
  Ref<flixel::FlxSprite> conductorFollowerSpr;
  Ref<flixel::addons::display::FlxBackdrop> beatSeparator;
  Ref<flixel::addons::display::FlxBackdrop> sectionSeparator;
  Ref<flixel::FlxTypedGroup> notesGroup;  // notes to be drawn in this frame
  Ref<CharterStrumline> strumLine;

  void destroy() override;
  virtual void updateSprites();
};

}  // namespace jivo::editors::charter
