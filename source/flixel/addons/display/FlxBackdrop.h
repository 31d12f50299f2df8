// A picture repeated for ever along one or both axes. Where it stands only shifts the pattern.
#pragma once

#include "flixel/FlxSprite.h"
#include "flixel/util/FlxAxes.h"

namespace flixel::addons::display {

using util::FlxAxes;

class FlxBackdrop : public FlxSprite {
 public:
  using Self = FlxBackdrop;
  void construct(const Value& graphic = {}, int repeatAxes = flixel::util::FlxAxes::XY, double spacingX = 0,
                 double spacingY = 0);

  PROPERTY(int, repeatAxes) = flixel::util::FlxAxes::XY;
  Ref<FlxBasePoint> spacing;  // between copies, in pixels of the picture

  void drawComplex(FlxCamera* camera) override;
  bool isOnScreen(FlxCamera* camera = nullptr) override;
  void destroy() override;
  virtual int set_repeatAxes(int value) { return repeatAxes.value = value; }
};

}  // namespace flixel::addons::display
