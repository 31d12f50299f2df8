#include "flixel/addons/display/FlxPieDial.h"

#include <cmath>
#include <numbers>

#include "flixel/FlxG.h"
#include "openfl/display/BitmapData.h"

namespace flixel::addons::display {

using openfl::display::BitmapData;

// Draws all steps of the dial into one sprite sheet, from empty to full, so that a change of the amount only changes
// the frame.
void FlxPieDial::construct(double x, double y, int radius, int color, int steps, int shape, bool clockwise,
                           int innerRadius) {
  FlxSprite::construct(x, y);
  radius = std::clamp(radius, 1, 1024);
  const int size = radius * 2, across = std::clamp(8192 / size, 1, 64);
  steps = std::clamp(steps, 1, std::min(360, across * across - 1));
  auto sheet = make<BitmapData>(size * across, size * (steps / across + 1), true, 0);
  for (int row = 0; row < size; ++row)
    for (int column = 0; column < size; ++column) {
      const double dx = column + 0.5 - radius, dy = row + 0.5 - radius;
      const double distance = shape == FlxPieDialShape::SQUARE ? 0 : std::hypot(dx, dy);
      const double hole = shape == FlxPieDialShape::SQUARE ? std::max(std::fabs(dx), std::fabs(dy)) : distance;
      // Fraction of the pixel that the shape covers, for smooth edges.
      const double cover = std::clamp(radius - distance + 0.5, 0.0, 1.0) *
                           (innerRadius > 0 ? std::clamp(hole - innerRadius + 0.5, 0.0, 1.0) : 1);
      if (cover == 0) continue;
      // The pixel is filled as soon as the dial's amount (0 to 1) reaches this value.
      double turn = std::atan2(dx, -dy) / (2 * std::numbers::pi);
      if (turn < 0) turn += 1;
      if (!clockwise) turn = 1 - turn;
      const auto alpha = static_cast<uint32_t>(std::lround((color >> 24 & 0xff) * cover));
      const int pixel = static_cast<int>(alpha << 24 | (color & 0xffffff));
      for (int step = std::max(1, static_cast<int>(std::ceil(turn * steps))); step <= steps; ++step)
        sheet->setPixel32(step % across * size + column, step / across * size + row, pixel);
    }
  loadGraphic(FlxG::bitmap->add(sheet, true), true, size, size);
  auto all = Array<int>::make();
  for (int i = 0; i <= steps; ++i) all.push(i);
  animation->add("dial", all, 0, false);
  animation->play("dial");
  amount = 1;
}

double FlxPieDial::set_amount(double value) {
  amount.value = std::clamp(value, 0.0, 1.0);
  constexpr double kRounding = 1e-9;  // or 0.29 would show frame 28 of 100: 0.29 * 100 is slightly less than 29
  if (Ref<animation::FlxAnimation> dial = animation->getByName("dial"))
    dial->curFrame = static_cast<int>(amount * (dial->numFrames - 1) + kRounding);
  return amount;
}

}  // namespace flixel::addons::display
