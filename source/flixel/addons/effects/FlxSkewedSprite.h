// A sprite that can lean. "matrixExposed" lets its owner put any transformation in that place.
#pragma once

#include "flixel/FlxSprite.h"
#include "flixel/math/FlxMatrix.h"

namespace flixel::addons::effects {

class HIDDEN FlxSkewedSprite : public FlxSprite {
 public:
  using Self = FlxSkewedSprite;
  void construct(double x = 0, double y = 0, const Value& simpleGraphic = {});

  Ref<FlxBasePoint> skew;            // in degrees
  Ref<FlxMatrix> transformMatrix;
  bool matrixExposed = false;
  static inline const Ref<FlxMatrix> _skewMatrix = make<FlxMatrix>();

  void destroy() override;
  void drawComplex(FlxCamera* camera) override;
  void doAdditionalMatrixStuff(FlxMatrix* matrix, FlxCamera* camera) override;
  bool isOnScreen(FlxCamera* camera = nullptr) override;
  void updateSkewMatrix();
};

}  // namespace flixel::addons::effects
