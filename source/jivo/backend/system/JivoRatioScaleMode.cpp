/*
 * Fits a game of changeable size into the window: the setters store a size and make the game
 * resize, and updateGameSize() reads it through the getters, which replace null by the initial
 * size.
 */
#include "jivo/backend/system/JivoRatioScaleMode.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"

namespace jivo::backend::system {

using flixel::FlxG;

void JivoRatioScaleMode::updateGameSize(int windowWidth, int windowHeight) {
  int gameWidth = *get_width(), gameHeight = *get_height();
  if (windowWidth <= 0 || windowHeight <= 0 || gameWidth <= 0 || gameHeight <= 0) return;
  double ratio = static_cast<double>(gameWidth) / gameHeight;
  bool fitWidth = ratio > static_cast<double>(windowWidth) / windowHeight;
  // A 1280 x 720 game (1.78) in a 1920 x 1200 window (1.6) is fitted to the width: 1920 x 1080.
  // With fillScreen it becomes 2133 x 1200, wider than the window.
  if (fitWidth != fillScreen)
    gameSize->set(windowWidth, std::floor(windowWidth / ratio));
  else
    gameSize->set(std::floor(windowHeight * ratio), windowHeight);

  for (const Ref<flixel::FlxCamera>& camera : FlxG::cameras->list) {
    // Only cameras with the full old size follow, so FlxG::width and FlxG::height must change
    // after this loop.
    if (camera->width != FlxG::width || camera->height != FlxG::height) continue;
    camera->width = gameWidth;
    camera->height = gameHeight;
  }
  FlxG::width = gameWidth;
  FlxG::height = gameHeight;
}

void JivoRatioScaleMode::resetSize() {
  width = Null<int>();
  height = Null<int>();
}

Null<int> JivoRatioScaleMode::get_width() { return width.value ? width.value : FlxG::initialWidth; }
Null<int> JivoRatioScaleMode::get_height() { return height.value ? height.value : FlxG::initialHeight; }

Null<int> JivoRatioScaleMode::set_width(Null<int> value) {
  width.value = value;
  FlxG::game->onResize(nullptr);
  return value;
}

Null<int> JivoRatioScaleMode::set_height(Null<int> value) {
  height.value = value;
  FlxG::game->onResize(nullptr);
  return value;
}

}  // namespace jivo::backend::system
