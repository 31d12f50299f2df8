/*
 * Creates, parses, mixes and converts packed ARGB colours. The constructors from other colour
 * models scale their channels to bytes and end in fromRGBUnsafe, which packs them. HSB and HSL
 * share fromHue and differ in how they derive chroma and the common base. In the other direction,
 * hue, saturation and lightness are calculated from the channels, and lightening or darkening goes
 * through HSL and back.
 */
#include "flixel/util/FlxColor.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "runtime/StringTools.h"

namespace flixel::util {

namespace {

// Clamps to 0..255 and cuts off the fraction. NaN gives 0, because fmax returns the other operand,
// so the cast to int stays defined.
int byte(double value) { return static_cast<int>(std::fmin(std::fmax(value, 0), 255)); }

template <class Operation>
int eachChannel(FlxColor a, FlxColor b, Operation operation) {
  // fromRGB clamps the results, so an operation may return values outside of 0..255.
  return FlxColor::fromRGB(operation(a.red(), b.red()), operation(a.green(), b.green()), operation(a.blue(), b.blue()));
}

// Distributes "chroma" over two channels, depending on the hue, and adds "match" to all three. Negative hues don't wrap
// around: -60, for example, gives 0 (transparent), and mods rely on that.
int fromHue(double hue, double chroma, double match, double alpha) {
  // Each sector covers 60 degrees. Hue 90 with chroma 1 and match 0 gives sector 1.5 and middle
  // 0.5, thus (0.5, 1, 0) from case 1.
  double sector = std::fmod(hue, 360) / 60;
  double middle = chroma * (1 - std::fabs(std::fmod(sector, 2) - 1)) + match;
  // Only now, because "middle" needs the chroma without the base. From here on it is the value of
  // the strongest channel.
  chroma += match;
  switch (static_cast<int>(sector)) {
    case 0: return FlxColor::fromRGBFloat(chroma, middle, match, alpha);
    case 1: return FlxColor::fromRGBFloat(middle, chroma, match, alpha);
    case 2: return FlxColor::fromRGBFloat(match, chroma, middle, alpha);
    case 3: return FlxColor::fromRGBFloat(match, middle, chroma, alpha);
    case 4: return FlxColor::fromRGBFloat(middle, match, chroma, alpha);
    case 5: return FlxColor::fromRGBFloat(chroma, match, middle, alpha);
    default: return 0;
  }
}

double highest(FlxColor c) { return std::max({c.red(), c.green(), c.blue()}) / 255.0; }
double lowest(FlxColor c) { return std::min({c.red(), c.green(), c.blue()}) / 255.0; }

}  // namespace

Ref<EReg> FlxColor::COLOR_REGEX = make<EReg>("^(0x|#)(([A-F0-9]{2}){3,4})$", "i");

int FlxColor::fromRGB(int red, int green, int blue, int alpha) {
  return fromRGBUnsafe(byte(red), byte(green), byte(blue), byte(alpha));
}

int FlxColor::fromRGBFast(int red, int green, int blue, int alpha) {
  return fromRGBUnsafe(red & 255, green & 255, blue & 255, alpha & 255);
}

int FlxColor::fromRGBFloat(double red, double green, double blue, double alpha) {
  return fromRGBUnsafe(byte(red * 255), byte(green * 255), byte(blue * 255), byte(alpha * 255));
}

int FlxColor::fromCMYK(double cyan, double magenta, double yellow, double black, double alpha) {
  // Adding 0.5 before floor rounds to the nearest integer: ink 0.5 without black gives 127.5,
  // which becomes 128.
  auto channel = [&](double ink) { return byte(std::floor(255 * (1 - ink) * (1 - black) + 0.5)); };
  return fromRGBUnsafe(channel(cyan), channel(magenta), channel(yellow), byte(std::floor(255 * alpha + 0.5)));
}

int FlxColor::fromHSB(double hue, double saturation, double brightness, double alpha) {
  double chroma = brightness * saturation;
  // The strongest channel ends up at "brightness", the weakest at brightness - chroma.
  return fromHue(hue, chroma, brightness - chroma, alpha);
}

int FlxColor::fromHSL(double hue, double saturation, double lightness, double alpha) {
  // Chroma is largest at lightness 0.5 and falls to 0 at black and white. Half of it lies on
  // either side of the lightness.
  double chroma = (1 - std::fabs(2 * lightness - 1)) * saturation;
  return fromHue(hue, chroma, lightness - chroma / 2, alpha);
}

Null<int> FlxColor::fromString(const String& text) {
  if (!text) return {};
  String name = StringTools::trim(text);
  std::string_view digits = name.view();
  bool hexadecimal = digits.starts_with('#') || digits.starts_with("0x") || digits.starts_with("0X");
  if (hexadecimal) {
    digits.remove_prefix(digits[0] == '#' ? 1 : 2);
    uint32_t value = 0;
    const char* end = digits.data() + digits.size();
    // At most 8 digits, so the number fits into 32 bits.
    if (digits.size() != 6 && digits.size() != 8) return {};
    // Parsing stops at the first character that isn't a hexadecimal digit, so "#12345G" is
    // rejected here.
    if (std::from_chars(digits.data(), end, value, 16).ptr != end) return {};
    // Six digits have no alpha, so the colour becomes opaque: "#FF0000" gives 0xffff0000.
    return static_cast<int>(digits.size() == 6 ? value | 0xff000000 : value);
  }
  name = name.toUpperCase();
  for (auto [known, color] : colorLookup)  // mods may add names in lower case
    if (known.toUpperCase() == name) return color;
  return {};
}

Array<int> FlxColor::getHSBColorWheel(int alpha) {
  auto colors = Array<int>::make();
  // One colour per degree, so the index is the hue.
  for (int hue = 0; hue < 360; ++hue) colors.push(fromHSB(hue, 1, 1, alpha / 255.0));
  return colors;
}

int FlxColor::interpolate(int color1, int color2, double factor) {
  FlxColor a = color1, b = color2;
  // Truncates: halfway from 0 to 255 is 127. A factor outside of 0..1 extrapolates, and fromRGB
  // clamps the result.
  auto between = [&](int from, int to) { return static_cast<int>((to - from) * factor + from); };
  return fromRGB(between(a.red(), b.red()), between(a.green(), b.green()), between(a.blue(), b.blue()),
                 between(a.alpha(), b.alpha()));
}

Array<int> FlxColor::gradient(int color1, int color2, int steps, const Function& ease) {
  auto colors = Array<int>::make();
  colors.reserve(steps);
  for (int i = 0; i < steps; ++i) {
    // Both ends are included: 5 steps give 0, 0.25, 0.5, 0.75 and 1. A single step would divide by
    // zero, so it uses 0.
    double at = steps > 1 ? i / static_cast<double>(steps - 1) : 0;
    colors.push(interpolate(color1, color2, ease ? ease(at).toFloat() : at));
  }
  return colors;
}

int FlxColor::divide(int a, int b) {
  // Works on channels scaled to 0..1: 64 by 128 is 0.5, stored as 127. Division by zero gives 0.
  return eachChannel(a, b, [](int l, int r) { return r == 0 ? 0 : byte(l / 255.0 / (r / 255.0) * 255); });
}
int FlxColor::multiply(int a, int b) {
  return eachChannel(a, b, [](int l, int r) { return byte(l / 255.0 * (r / 255.0) * 255); });
}
int FlxColor::add(int a, int b) {
  return eachChannel(a, b, [](int l, int r) { return l + r; });
}
int FlxColor::subtract(int a, int b) {
  return eachChannel(a, b, [](int l, int r) { return l - r; });
}

double FlxColor::hue() const {
  // Greys have no hue and give atan2(0, 0) = 0. Blue gives -120 degrees, which the next line turns
  // into 240.
  double degrees = std::atan2(std::sqrt(3) * (green() - blue()), 2 * red() - green() - blue()) * 180 / M_PI;
  return degrees < 0 ? degrees + 360 : degrees;
}
double FlxColor::brightness() const { return highest(*this); }
double FlxColor::saturation() const {
  double high = highest(*this);
  // Black would otherwise divide by zero.
  return high > 0 ? (high - lowest(*this)) / high : 0;
}
double FlxColor::lightness() const { return (highest(*this) + lowest(*this)) / 2; }

FlxColor FlxColor::withLightness(double value) const {
  // Inverts the chroma formula of fromHSL to get the HSL saturation, since saturation() is the one
  // of HSB. "room" is 0 for black and white, which count as unsaturated.
  double span = highest(*this) - lowest(*this), room = 1 - std::fabs(2 * lightness() - 1);
  return fromHSL(hue(), room > 0 ? span / room : 0, value, alphaFloat());
}

FlxColor FlxColor::getDarkened(double factor) const {
  return withLightness(lightness() * (1 - std::clamp(factor, 0.0, 1.0)));
}
FlxColor FlxColor::getLightened(double factor) const {
  // Goes the given part of the way to white: lightness 0.4 with factor 0.5 becomes 0.7.
  return withLightness(lightness() + (1 - lightness()) * std::clamp(factor, 0.0, 1.0));
}

String FlxColor::toHexString(bool alpha, bool prefix) const {
  auto hex = [](int value) { return StringTools::hex(value, 2); };
  return (prefix ? String("0x") : String("")) + (alpha ? hex(this->alpha()) : String("")) + hex(red()) + hex(green()) +
         hex(blue());
}
String FlxColor::toWebString() const { return "#" + toHexString(false, false); }

}  // namespace flixel::util
