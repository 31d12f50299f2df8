// Functions for colours. A colour is a plain int, 0xAARRGGBB, signed in scripts. To call a method, wrap it:
//
//   sprite->color = FlxColor(sprite->color).getDarkened(0.3);
#pragma once

#include "runtime/EReg.h"

namespace flixel::util {

// Wraps a packed ARGB integer and offers functions to create, mix and inspect colours. The static
// functions take and return plain ints, which suits scripts, while the members marked HIDDEN work
// on a wrapped value in C++. Conversions in both directions are implicit, so a result can go
// straight back into an int property. Methods that change a colour return a new one and leave the
// wrapped value alone.
struct FlxColor : Abstract {
  static constexpr int TRANSPARENT = 0x00000000;
  // As a signed int this is -1. Colours with an alpha of 128 or more are negative, so don't
  // compare them by size.
  static constexpr int WHITE = 0xffffffff;
  static constexpr int GRAY = 0xff808080;
  static constexpr int BLACK = 0xff000000;
  // Half as bright as LIME, which has the full green channel.
  static constexpr int GREEN = 0xff008000;
  static constexpr int LIME = 0xff00ff00;
  static constexpr int YELLOW = 0xffffff00;
  static constexpr int ORANGE = 0xffffa500;
  static constexpr int RED = 0xffff0000;
  static constexpr int PURPLE = 0xff800080;
  static constexpr int BLUE = 0xff0000ff;
  static constexpr int BROWN = 0xff8b4513;
  static constexpr int PINK = 0xffffc0cb;
  static constexpr int MAGENTA = 0xffff00ff;
  static constexpr int CYAN = 0xff00ffff;
  // Can be changed at run time, and fromString searches it, so added names are accepted there too.
  // Changing an entry doesn't affect the constant of the same name.
  static inline Map<String, int> colorLookup{{"TRANSPARENT", TRANSPARENT},
                                             {"WHITE", WHITE},
                                             {"GRAY", GRAY},
                                             {"BLACK", BLACK},
                                             {"GREEN", GREEN},
                                             {"LIME", LIME},
                                             {"YELLOW", YELLOW},
                                             {"ORANGE", ORANGE},
                                             {"RED", RED},
                                             {"PURPLE", PURPLE},
                                             {"BLUE", BLUE},
                                             {"BROWN", BROWN},
                                             {"PINK", PINK},
                                             {"MAGENTA", MAGENTA},
                                             {"CYAN", CYAN}};
  static Ref<EReg> COLOR_REGEX;

  static int fromInt(int value) { return value; }
  static int fromRGB(int red, int green, int blue, int alpha = 255);      // clamps each channel
  // Wraps instead of clamping: 256 becomes 0, and -1 becomes 255.
  static int fromRGBFast(int red, int green, int blue, int alpha = 255);  // uses the low byte of each channel
  // The channels must be within 0..255, because excess bits spill into the neighbours: a red of
  // 256 would set the lowest bit of alpha. The unsigned casts keep the shift of a large alpha from
  // overflowing a signed int.
  static int fromRGBUnsafe(int red, int green, int blue, int alpha = 255) {
    return static_cast<int>(unsigned(alpha) << 24 | unsigned(red) << 16 | unsigned(green) << 8 | unsigned(blue));
  }
  // Channels from 0 to 1, where values outside are clamped.
  static int fromRGBFloat(double red, double green, double blue, double alpha = 1);
  static int fromCMYK(double cyan, double magenta, double yellow, double black, double alpha = 1);
  // The hue is in degrees, the other values go from 0 to 1.
  static int fromHSB(double hue, double saturation, double brightness, double alpha = 1);
  static int fromHSL(double hue, double saturation, double lightness, double alpha = 1);
  // Accepts "#RRGGBB", "#AARRGGBB", the same digits after "0x", and colour names. Returns null for anything else.
  static Null<int> fromString(const String& text);
  static Array<int> getHSBColorWheel(int alpha = 255);
  // Factor 0 gives color1, factor 1 gives color2. Alpha is mixed as well.
  static int interpolate(int color1, int color2, double factor = 0.5);
  static Array<int> gradient(int color1, int color2, int steps, const Function& ease = {});
  // Calculate each channel separately. The alpha values are ignored, and the result is opaque.
  static int divide(int a, int b);
  static int multiply(int a, int b);
  // Saturates: 200 + 100 gives 255.
  static int add(int a, int b);
  static int subtract(int a, int b);

  HIDDEN constexpr FlxColor(int argb = 0) noexcept : value_(argb) {}
  HIDDEN constexpr operator int() const noexcept { return value_; }

  // Shifting a negative int to the right fills it with sign bits, which the mask removes: WHITE >>
  // 24 is -1, and & 255 makes it 255.
  HIDDEN int alpha() const noexcept { return value_ >> 24 & 255; }
  HIDDEN int red() const noexcept { return value_ >> 16 & 255; }
  HIDDEN int green() const noexcept { return value_ >> 8 & 255; }
  HIDDEN int blue() const noexcept { return value_ & 255; }
  HIDDEN double alphaFloat() const noexcept { return alpha() / 255.0; }
  HIDDEN double redFloat() const noexcept { return red() / 255.0; }
  HIDDEN double greenFloat() const noexcept { return green() / 255.0; }
  HIDDEN double blueFloat() const noexcept { return blue() / 255.0; }
  HIDDEN int rgb() const noexcept { return value_ & 0xffffff; }
  HIDDEN double hue() const;         // 0 to 360
  HIDDEN double saturation() const;  // in HSB, not in HSL
  // The strongest channel, from 0 to 1. Pure red has brightness 1, but lightness 0.5, the mean of
  // its strongest and weakest channels.
  HIDDEN double brightness() const;
  HIDDEN double lightness() const;

  HIDDEN FlxColor getDarkened(double factor = 0.2) const;
  HIDDEN FlxColor getLightened(double factor = 0.2) const;
  HIDDEN String toHexString(bool alpha = true, bool prefix = true) const;
  HIDDEN String toWebString() const;  // "#RRGGBB"

 private:
  // Keeps the alpha, and takes hue and HSL saturation from the current colour. Both public methods
  // for darker and lighter colours use it.
  FlxColor withLightness(double value) const;
  int value_;
};

}  // namespace flixel::util
