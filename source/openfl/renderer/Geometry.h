// Geometry and colours for the renderer. Positions are in pixels of the current render target, a window or a texture,
// with the origin at its top left.
#pragma once

namespace openfl::renderer {

// Affine transform of a point: x' = a x + c y + tx, y' = b x + d y + ty.
struct Matrix {
  float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
};

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
};

// Colour with straight alpha; each channel is 0..1.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;
};

// Changes the texture's colours: multiplies them, then adds the offset (-255..255).
struct ColorTransform {
  Color multiplier;
  Color offset{0, 0, 0, 0};
};

}  // namespace openfl::renderer
