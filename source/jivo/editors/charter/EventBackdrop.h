#pragma once

#include "flixel/addons/display/FlxBackdrop.h"

namespace jivo::editors::charter {

// The lane of the chart events, left of the grid, with marks for beats and measures.
class EventBackdrop : public flixel::addons::display::FlxBackdrop {
 public:
  using Self = EventBackdrop;
  void construct();

  Ref<flixel::addons::display::FlxBackdrop> eventBeatSeparator;
  Ref<flixel::addons::display::FlxBackdrop> eventSecSeparator;
  Ref<flixel::FlxSprite> topSeparator;
  Ref<flixel::FlxSprite> bottomSeparator;

  void draw() override;
};

}  // namespace jivo::editors::charter
