// The few plain shapes that drawing speaks in. Everything is in pixels of the current target, with the
// origin at its top left, whether that target is the window or a texture.
#pragma once

namespace openfl::renderer {

/// Maps a point: x' = a x + c y + tx, y' = b x + d y + ty.
struct Matrix {
  float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
};

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
};

/// Not premultiplied; 1 is full.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;
};

/// What a drawing does to the texture's colours: first the multiplier, then the offset (-255..255).
struct ColorTransform {
  Color multiplier;
  Color offset{0, 0, 0, 0};
};

}  // namespace openfl::renderer
