// Blend modes. Most use OpenGL's fixed-function blending, which costs nothing. Modes whose formula needs the colour of
// the backdrop (needsBackdrop) cost more: the renderer draws the object to a texture, copies the pixels below the
// object to another texture, and blends the two textures with a shader (compositeSource).
#pragma once

#include <cstdint>

namespace openfl::renderer {

// Same order and values as the constants of display::BlendMode.
enum class BlendMode : std::uint8_t {
  add,
  alpha,
  darken,
  difference,
  erase,
  hardlight,
  invert,
  layer,
  lighten,
  multiply,
  normal,
  overlay,
  screen,
  shader,
  subtract
};

bool needsBackdrop(BlendMode mode);

// Sets OpenGL's blend function. A mode that needs the backdrop is treated as normal.
void applyBlend(BlendMode mode);

extern const char* const compositeVertexSource;
extern const char* const compositeSource;

}  // namespace openfl::renderer
