// Sprite that can be skewed. With "matrixExposed", transformMatrix is applied in place of "angle" and "skew".
#pragma once

#include "flixel/FlxSprite.h"
#include "flixel/math/FlxMatrix.h"

namespace flixel::addons::effects {

class FlxSkewedSprite : public FlxSprite {
 public:
  using Self = FlxSkewedSprite;
  void construct(double x = 0, double y = 0, const Value& simpleGraphic = {});

  Lazy<FlxBasePoint> skew;  // in degrees
  Ref<FlxMatrix> transformMatrix;
  bool matrixExposed = false;
  static inline const Ref<FlxMatrix> _skewMatrix = make<FlxMatrix>();

  void destroy() override;
  void updateSkewMatrix();

 protected:
  void turn(FlxMatrix* matrix) override;
  bool hasOwnTurn() const override { return matrixExposed || !skew || skew.peek().x != 0 || skew.peek().y != 0; }
};

}  // namespace flixel::addons::effects
