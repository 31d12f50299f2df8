// Blend modes. Most of them are a setting of the graphics card's blending unit and cost nothing. Those
// that need to know the colour below are marked by `needsBackdrop`: the renderer draws such a piece
// apart, copies what lies below it, and joins the two with `compositeSource`.
#pragma once

#include <cstdint>

namespace openfl::renderer {

// In the order of the names, which is also how scripts number them.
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

/// Sets the blending unit of the current context; a mode that needs the backdrop blends as normal.
void applyBlend(BlendMode mode);

extern const char* const compositeVertexSource;
extern const char* const compositeSource;

}  // namespace openfl::renderer
