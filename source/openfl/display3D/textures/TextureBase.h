#pragma once

#include "openfl/renderer/Texture.h"
#include "runtime/runtime.h"

namespace openfl::display3D::textures {

// A picture on the graphics card.
class TextureBase : public Object {
 public:
  void dispose() { texture.release(); }

  HIDDEN renderer::Texture texture;
};

}  // namespace openfl::display3D::textures
