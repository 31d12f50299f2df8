#pragma once

#include "openfl/display/BitmapData.h"
#include "openfl/display3D/Companions.h"

namespace openfl::display {

// Sampler uniform that a shader declares, and the bitmap for it.
class ShaderInput : public Object {
 public:
  String name;
  Ref<BitmapData> input;
  int index = -1;
  int filter = display3D::Context3DTextureFilter::NEAREST;
  int wrap = display3D::Context3DWrapMode::CLAMP;
  bool __isUniform = false;
};

}  // namespace openfl::display
