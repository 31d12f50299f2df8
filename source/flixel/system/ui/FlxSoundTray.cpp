/*
 * Slides a small volume panel down from above the window and back up again. show() plays a sound,
 * redraws the panel and restarts the timer, and update() then moves the panel a step per call.
 * Once it is fully hidden, it turns itself off until the next show().
 */
#include "flixel/system/ui/FlxSoundTray.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"

namespace flixel::system::ui {

namespace {
constexpr double kWidth = 176, kHeight = 60;
constexpr double moveSpeed = 6;  // in heights of the tray per second
}  // namespace

void FlxSoundTray::construct() {
  Sprite::construct();
  text = make<openfl::text::TextField>();
  text->width = kWidth;
  text->height = 22;
  text->y = kHeight - 25;
  text->selectable = false;
  text->mouseEnabled = false;
  auto format = make<openfl::text::TextFormat>(String(), 12, 0xffffff);
  format->align = openfl::text::TextFormatAlign::CENTER;
  text->defaultTextFormat = format;
  addChild(text);
  mouseEnabled = false;
  y = -kHeight;
  visible = false;
}

// Draws ten bars of increasing height. The bars above the current volume are dimmed.
void FlxSoundTray::drawBars(int level) {
  auto pen = graphics.get();
  pen->clear();
  pen->beginFill(0x101018, 0.8);
  // Starts 12 pixels above the tray's top, so that the upper rounded corners stay out of sight
  // while the tray is fully open.
  pen->drawRoundRect(0, -12, kWidth, kHeight + 12, 18, 18);
  pen->endFill();
  constexpr double step = 13, barWidth = 9;
  // The bars span 10 * 13 - 4 = 126 pixels, which leaves 25 on each side.
  double left = (kWidth - 10 * step + step - barWidth) / 2;
  for (int i = 0; i < 10; ++i) {
    double tall = 6 + i * 2;
    pen->beginFill(0xffffff, i < level ? 1 : 0.25);
    pen->drawRoundRect(left + i * step, 34 - tall, barWidth, tall, 3, 3);
    pen->endFill();
  }
}

void FlxSoundTray::show(bool up) {
  if (!silent) {
    String id = up && volumeUpChangeSFX      ? volumeUpChangeSFX
                : !up && volumeDownChangeSFX ? volumeDownChangeSFX
                                             : volumeChangeSFX;
    if (id) FlxG::sound->play(id);
  }
  // Rounds to tenths: a volume of 0.34 lights 3 bars and reads 30%.
  int level = FlxG::sound->muted ? 0 : static_cast<int>(std::round(FlxG::sound->volume * 10));
  text->text = FlxG::sound->muted ? "MUTED"_s : "VOLUME " + Value(level * 10).toString() + "%";
  drawBars(level);
  screenCenter();
  timer_ = 1;
  active = visible = true;
}

void FlxSoundTray::screenCenter() { x = std::round((FlxG::scaleMode->gameSize->x - kWidth) / 2); }

void FlxSoundTray::update(double milliseconds) {
  if (!active) return;
  double seconds = milliseconds / 1000;
  timer_ -= seconds;
  double way = seconds * moveSpeed * kHeight;
  // Moves 360 pixels per second, so sliding in takes 1/6 of the second in timer_. A show() in
  // between restarts only the timer, and y continues from where it is.
  y = timer_ > 0 ? std::fmin(0, y + way) : y - way;
  if (y <= -kHeight) {
    y = -kHeight;
    active = visible = false;
  }
}

}  // namespace flixel::system::ui
