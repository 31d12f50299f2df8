/*
 * Holds and combines per-channel colour changes of the form multiplier * colour + offset. All
 * writes in these methods end in set(), which replaces the eight numbers together. The colour
 * property is no separate state: it is read from the offsets and written to them.
 */
#include "openfl/geom/ColorTransform.h"

namespace openfl::geom {

void ColorTransform::construct(double redMultiplier, double greenMultiplier, double blueMultiplier,
                               double alphaMultiplier, double redOffset, double greenOffset, double blueOffset,
                               double alphaOffset) {
  set(redMultiplier, greenMultiplier, blueMultiplier, alphaMultiplier, redOffset, greenOffset, blueOffset, alphaOffset);
}

// Takes its arguments by value, so callers may compute them from the fields that are being
// replaced.
void ColorTransform::set(double rm, double gm, double bm, double am, double ro, double go, double bo, double ao) {
  redMultiplier = rm;
  greenMultiplier = gm;
  blueMultiplier = bm;
  alphaMultiplier = am;
  redOffset = ro;
  greenOffset = go;
  blueOffset = bo;
  alphaOffset = ao;
}

int ColorTransform::get_color() const {
  // Keeps the low 8 bits and doesn't clamp: an offset of 256 reads as 0, and -1 as 255.
  const auto byte = [](double offset) { return Value(offset).toInt() & 255; };
  return byte(redOffset) << 16 | byte(greenOffset) << 8 | byte(blueOffset);
}

// With multipliers of 0 only the offsets remain: 0xff8000 sets them to 255, 128 and 0. Bits above
// the lower 24 are ignored, so the returned colour can differ from "value".
int ColorTransform::set_color(int value) {
  set(0, 0, 0, alphaMultiplier, value >> 16 & 255, value >> 8 & 255, value & 255, alphaOffset);
  return get_color();
}

// Inserts the inner result into this transform: m * (im * c + io) + o = (m * im) * c + (o + m *
// io). With m 0.5, o 10, im 2 and io 20, the result is a multiplier of 1 and an offset of 20; a
// channel of 100 becomes 120 either way. "inner" must not be null, but may be this object.
void ColorTransform::concat(ColorTransform* inner) {
  const ColorTransform& i = *inner;
  set(redMultiplier * i.redMultiplier, greenMultiplier * i.greenMultiplier, blueMultiplier * i.blueMultiplier,
      alphaMultiplier * i.alphaMultiplier, redOffset + redMultiplier * i.redOffset,
      greenOffset + greenMultiplier * i.greenOffset, blueOffset + blueMultiplier * i.blueOffset,
      alphaOffset + alphaMultiplier * i.alphaOffset);
}

Ref<ColorTransform> ColorTransform::clone() const {
  Ref<ColorTransform> copy = make<ColorTransform>();
  // The cast is needed because copyFrom() takes a non-const pointer; it only reads from it.
  copy->copyFrom(const_cast<ColorTransform*>(this));
  return copy;
}

// "other" must not be null. Copies numbers only, so the two objects stay independent.
void ColorTransform::copyFrom(ColorTransform* other) {
  const ColorTransform& o = *other;
  set(o.redMultiplier, o.greenMultiplier, o.blueMultiplier, o.alphaMultiplier, o.redOffset, o.greenOffset, o.blueOffset,
      o.alphaOffset);
}

// The identity: colours pass through unchanged.
void ColorTransform::reset() { set(1, 1, 1, 1, 0, 0, 0, 0); }

String ColorTransform::toString() {
  // Each label brings its own bracket or comma, so the parts are simply joined.
  const auto part = [](const char* name, double value) { return String(name) + Value(value).toString(); };
  return part("(redMultiplier=", redMultiplier) + part(", greenMultiplier=", greenMultiplier) +
         part(", blueMultiplier=", blueMultiplier) + part(", alphaMultiplier=", alphaMultiplier) +
         part(", redOffset=", redOffset) + part(", greenOffset=", greenOffset) + part(", blueOffset=", blueOffset) +
         part(", alphaOffset=", alphaOffset) + ")"_s;
}

}  // namespace openfl::geom
