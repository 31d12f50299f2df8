/*
 * Computes the size, scale and position of the game from the window size. onMeasure() sets both
 * sizes first, because scale and offset are derived from them, and moves the game last. The fixed
 * and ratio modes replace only the step that chooses the game size.
 */
#include "flixel/system/scaleModes/BaseScaleMode.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/system/scaleModes/FixedScaleMode.h"
#include "flixel/system/scaleModes/RatioScaleMode.h"

namespace flixel::system::scaleModes {

void BaseScaleMode::onMeasure(int width, int height) {
  updateGameSize(width, height);
  updateDeviceSize(width, height);
  updateScaleOffset();
  updateGamePosition();
}

void BaseScaleMode::updateGameSize(int width, int height) { gameSize->set(width, height); }
void BaseScaleMode::updateDeviceSize(int width, int height) { deviceSize->set(width, height); }

void BaseScaleMode::updateScaleOffset() {
  scale->set(FlxG::width > 0 ? gameSize->x / (FlxG::width * FlxG::initialZoom) : 1,
             FlxG::height > 0 ? gameSize->y / (FlxG::height * FlxG::initialZoom) : 1);
  // The alignments LEFT/TOP, CENTER and RIGHT/BOTTOM have the values 0, 1 and 2: the offset is none, half or all of the
  // free space.
  offset->set(std::ceil((deviceSize->x - gameSize->x) * static_cast<int>(horizontalAlign.value) * 0.5),
              std::ceil((deviceSize->y - gameSize->y) * static_cast<int>(verticalAlign.value) * 0.5));
}

void BaseScaleMode::updateGamePosition() {
  if (!FlxG::game) return;
  FlxG::game->x = offset->x;
  FlxG::game->y = offset->y;
}

FlxHorizontalAlign BaseScaleMode::set_horizontalAlign(FlxHorizontalAlign value) {
  horizontalAlign.value = value;
  // The sizes of the last onMeasure() are still stored, so a new alignment takes effect without
  // measuring again.
  updateScaleOffset();
  updateGamePosition();
  return value;
}

FlxVerticalAlign BaseScaleMode::set_verticalAlign(FlxVerticalAlign value) {
  verticalAlign.value = value;
  updateScaleOffset();
  updateGamePosition();
  return value;
}

void FixedScaleMode::updateGameSize(int, int) { gameSize->set(FlxG::width, FlxG::height); }

// A 1280x720 game in a 1000x800 window has the ratio 1.78, above the window's 1.25, so the width
// is fitted: 1000x562. With fillScreen the height is fitted instead: 1422x800, which is wider than
// the window, and centering gives an x offset of -211.
void RatioScaleMode::updateGameSize(int width, int height) {
  const double ratio = FlxG::height > 0 ? static_cast<double>(FlxG::width) / FlxG::height : 1;
  bool fitWidth = ratio > static_cast<double>(width) / std::max(height, 1);
  if (fillScreen) fitWidth = !fitWidth;
  if (fitWidth)
    gameSize->set(width, std::floor(width / ratio));
  else
    gameSize->set(std::floor(height * ratio), height);
}

}  // namespace flixel::system::scaleModes
