/*
 * Adds a skew, or a caller's own matrix, to a sprite's transformation. The skew matrix is shared
 * by all instances, so turn() refills it right before using it.
 */
#include "flixel/addons/effects/FlxSkewedSprite.h"

#include <cmath>
#include <numbers>

namespace flixel::addons::effects {

void FlxSkewedSprite::construct(double x, double y, const Value& simpleGraphic) {
  skew.value = zero();
  transformMatrix = make<FlxMatrix>();
  FlxSprite::construct(x, y, simpleGraphic);
}

void FlxSkewedSprite::destroy() {
  releasePoint(skew);
  transformMatrix = nullptr;
  FlxSprite::destroy();
}

void FlxSkewedSprite::turn(FlxMatrix* matrix) {
  if (matrixExposed) {
    if (transformMatrix) matrix->concat(transformMatrix);
    return;
  }
  FlxSprite::turn(matrix);
  if (skew.peek().x == 0 && skew.peek().y == 0) return;
  updateSkewMatrix();
  matrix->concat(_skewMatrix);
}

void FlxSkewedSprite::updateSkewMatrix() {
  constexpr double kRadians = std::numbers::pi / 180;
  // A skew of 45 degrees in x gives a tangent of 1, so the point (0, 10) moves to (10, 10).
  _skewMatrix->setTo(1, std::tan(skew->y * kRadians), std::tan(skew->x * kRadians), 1, 0, 0);
}

}  // namespace flixel::addons::effects
