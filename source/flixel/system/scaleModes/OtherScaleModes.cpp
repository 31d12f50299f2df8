// The less common scale modes.
#include <cmath>

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/system/scaleModes/FixedScaleAdjustSizeScaleMode.h"
#include "flixel/system/scaleModes/PixelPerfectScaleMode.h"
#include "flixel/system/scaleModes/RelativeScaleMode.h"
#include "flixel/system/scaleModes/StageSizeScaleMode.h"

namespace flixel::system::scaleModes {

void PixelPerfectScaleMode::updateGameSize(int width, int height) {
  // The smaller ratio is the one that fits both ways: a 1280x720 game in a 2560x1600 window has
  // ratios 2 and 2.22, so it is doubled to 2560x1440.
  double times =
      std::floor(std::fmin(static_cast<double>(width) / FlxG::width, static_cast<double>(height) / FlxG::height));
  // In a window smaller than the game, the factor would round down to 0 and leave the game without
  // a size.
  times = std::fmax(times, 1);
  gameSize->set(FlxG::width * times, FlxG::height * times);
}

void RelativeScaleMode::updateGameSize(int width, int height) {
  gameSize->set(std::floor(width * _widthScale), std::floor(height * _heightScale));
}

// Resizes the game, and all cameras that are as large as the game.
static void resizeGame(int width, int height) {
  // The window's size may be 0, but PixelPerfectScaleMode divides by FlxG's size.
  width = std::max(width, 1);
  height = std::max(height, 1);
  // Cameras are compared with the old size, so this has to run before FlxG::width and FlxG::height
  // change.
  for (const Ref<FlxCamera>& camera : FlxG::cameras->list)
    if (camera && camera->width == FlxG::width && camera->height == FlxG::height) camera->setSize(width, height);
  FlxG::width = width;
  FlxG::height = height;
}

void StageSizeScaleMode::updateGameSize(int width, int height) {
  resizeGame(width, height);
  gameSize->set(width, height);
}

void FixedScaleAdjustSizeScaleMode::updateGameSize(int width, int height) {
  resizeGame(fixedWidth ? FlxG::initialWidth : width, fixedHeight ? FlxG::initialHeight : height);
  // Read back from FlxG, because resizeGame() raises a size of 0 to 1.
  gameSize->set(FlxG::width, FlxG::height);
}

}  // namespace flixel::system::scaleModes
