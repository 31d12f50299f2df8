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

 private:
  // The copies of an axis that touch the view: the first one's shift from the place of the sprite, and how many.
  struct Copies {
    double first, step;
    int count;
    void keepMiddle(double most);
  };
  static Copies copiesOf(bool repeated, double start, double length, double step, double viewStart, double viewLength);
  bool drawTogether(FlxCamera* camera, const Copies& across, const Copies& down);
};

}  // namespace flixel::addons::display
