/*
 * Draws a half-transparent black sheet with a white triangle over the game, and stays hidden until
 * its owner shows it.
 */
#include "flixel/system/ui/FlxFocusLostScreen.h"

#include "flixel/FlxG.h"

namespace flixel::system::ui {

void FlxFocusLostScreen::construct() {
  Sprite::construct();
  mouseEnabled = false;
  visible = false;
  draw();
}

void FlxFocusLostScreen::draw() {
  // A 1280x720 game gets a size of 90: the triangle then runs from x 595 to 685 and from y 315 to
  // 405.
  const double wide = FlxG::scaleMode->gameSize->x, high = FlxG::scaleMode->gameSize->y,
               size = std::min(wide, high) / 8;
  auto pen = graphics.get();
  pen->clear();
  pen->beginFill(0, 0.5);
  pen->drawRect(0, 0, wide, high);
  pen->endFill();
  pen->beginFill(0xffffff, 0.65);
  pen->moveTo(wide / 2 - size / 2, high / 2 - size / 2);
  pen->lineTo(wide / 2 + size / 2, high / 2);
  pen->lineTo(wide / 2 - size / 2, high / 2 + size / 2);
  pen->lineTo(wide / 2 - size / 2, high / 2 - size / 2);
  pen->endFill();
}

}  // namespace flixel::system::ui
