// Sprite whose frame is repeated endlessly along one or both axes. Its position only shifts the pattern.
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
  Ref<FlxBasePoint> spacing;  // gap between two copies, in pixels before scaling

  void drawComplex(FlxCamera* camera) override;
  bool isOnScreen(FlxCamera* camera = nullptr) override;
  void destroy() override;
  virtual int set_repeatAxes(int value) { return repeatAxes.value = value; }

 private:
  // Copies along one axis that are in view. "first" is the distance of the first copy from the sprite's position,
  // "step" the distance between two copies.
  struct Copies {
    double first, step;
    int count;
    void keepMiddle(double most);
  };
  static Copies copiesOf(bool repeated, double start, double length, double step, double viewStart, double viewLength);
  bool drawTogether(FlxCamera* camera, const Copies& across, const Copies& down);
};

}  // namespace flixel::addons::display
