/*
 * Picks the current tile of an animation by time, and builds the matrix for a flipped or rotated
 * tile. update() writes the result to tileID; without frames or a positive frame rate, tileID
 * keeps its value.
 */
#include "flixel/addons/tile/FlxTileSpecial.h"

#include <cmath>

#include "flixel/math/FlxMatrix.h"

namespace flixel::addons::tile {

void FlxTileSpecial::construct(int tilesheetIndex, bool newFlipX, bool newFlipY, int newRotate) {
  tileID = tilesheetIndex;
  flipX = newFlipX;
  flipY = newFlipY;
  rotate = newRotate;
}

void FlxTileSpecial::addAnimation(const Array<int>& tiles, double frameRate, const Array<int>& framesData) {
  animation = make<FlxTileAnimation>(tiles, frameRate, framesData);
  frame_ = 0;
  timer_ = 0;
}

void FlxTileSpecial::update(double elapsed) {
  const int count = animation && animation->frames ? animation->frames.length() : 0;
  if (count == 0 || animation->frameRate <= 0) return;
  // Wraps after one full cycle: 4 frames at 8 per second last 0.5 seconds, and a time of 0.3 gives
  // frame 2.
  timer_ = std::fmod(timer_ + elapsed, count / animation->frameRate);
  frame_ = std::min(static_cast<int>(timer_ * animation->frameRate), count - 1);
  tileID = animation->frames[frame_];
}

int FlxTileSpecial::get_currFrameData() {
  return animation && animation->framesData ? animation->framesData[frame_] : 0;
}

Ref<math::FlxMatrix> FlxTileSpecial::getMatrix(double width, double height, const Ref<math::FlxMatrix>& matrix) {
  matrix->translate(-width / 2, -height / 2);
  if (rotate == ROTATE_90) matrix->rotateByPositive90();
  if (rotate == ROTATE_180) matrix->rotateBy180();
  if (rotate == ROTATE_270) matrix->rotateByNegative90();
  // Must follow the rotation: before a quarter turn, the same flip would mirror the other axis.
  matrix->scale(flipX ? -1 : 1, flipY ? -1 : 1);
  matrix->translate(width / 2, height / 2);
  return matrix;
}

}  // namespace flixel::addons::tile
