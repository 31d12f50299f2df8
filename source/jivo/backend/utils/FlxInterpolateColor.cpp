/*
 * Keeps a colour as four fractions, moves each a share of the way to a target, and packs them into
 * an integer only when the colour is read. Reading never writes back, so rounding doesn't build
 * up.
 */
#include "jivo/backend/utils/FlxInterpolateColor.h"

#include "flixel/FlxG.h"
#include "flixel/util/FlxColor.h"

namespace jivo::backend::utils {

using flixel::util::FlxColor;

void FlxInterpolateColor::lerpTo(int color, double ratio) {
  FlxColor target(color);
  // With ratio 0.25, a channel goes from 0 towards 1 as 0.25, then 0.4375.
  red += (target.redFloat() - red) * ratio;
  green += (target.greenFloat() - green) * ratio;
  blue += (target.blueFloat() - blue) * ratio;
  alpha += (target.alphaFloat() - alpha) * ratio;
}

// At 30 frames per second, elapsed is 1/30, so the ratio is doubled.
void FlxInterpolateColor::fpsLerpTo(int color, double ratio) { lerpTo(color, ratio * 60 * flixel::FlxG::elapsed); }

int FlxInterpolateColor::get_color() {
  auto byte = [](double fraction) { return Value(fraction * 255).toInt(); };
  return FlxColor::fromRGB(byte(red), byte(green), byte(blue), byte(alpha));
}

int FlxInterpolateColor::set_color(int value) {
  FlxColor color(value);
  red = color.redFloat();
  green = color.greenFloat();
  blue = color.blueFloat();
  alpha = color.alphaFloat();
  return value;
}

String FlxInterpolateColor::toString() {
  return "[FlxInterpolateColor - (R:"_s + Value(red).toString() + " | G:"_s + Value(green).toString() + " | B:"_s +
         Value(blue).toString() + " | A:"_s + Value(alpha).toString() + ")]"_s;
}

}  // namespace jivo::backend::utils
