#pragma once

#include "openfl/renderer/Texture.h"
#include "runtime/runtime.h"

namespace openfl::display3D::textures {

// Texture on the GPU, as a reference-counted object.
class TextureBase : public Object {
 public:
  void dispose() { texture.release(); }

  HIDDEN renderer::Texture texture;
};

}  // namespace openfl::display3D::textures
