#pragma once

#include "openfl/display/Shader.h"
#include "openfl/filters/BitmapFilter.h"

namespace openfl::filters {

// Draws the object with a shader, in one pass.
class ShaderFilter : public BitmapFilter {
 public:
  Ref<display::Shader> shader;
  // How far the shader draws beyond the object, in pixels.
  int leftExtension = 0;
  int topExtension = 0;
  int rightExtension = 0;
  int bottomExtension = 0;

  void construct(const Ref<display::Shader>& shader = nullptr) { this->shader = shader; }
  Ref<BitmapFilter> clone() override {
    auto copy = make<ShaderFilter>(shader);
    copy->leftExtension = leftExtension;
    copy->topExtension = topExtension;
    copy->rightExtension = rightExtension;
    copy->bottomExtension = bottomExtension;
    return copy;
  }
  // No effect: the shader's values are read at each draw call.
  virtual void invalidate() {}
  HIDDEN Margin margin() const override { return {leftExtension, topExtension, rightExtension, bottomExtension}; }
  HIDDEN int passes() const override { return shader ? 1 : 0; }
  HIDDEN display::Shader* prepare(int) override { return shader; }
};

}  // namespace openfl::filters
