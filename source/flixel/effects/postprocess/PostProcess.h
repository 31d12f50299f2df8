// Post-processing: a shader that is applied to the whole game, mouse cursor included.
//
//   var grey = new PostProcess(Assets.getText("assets/shaders/grey.frag")); grey.enable();
#pragma once

#include "openfl/display/Shader.h"

namespace openfl::filters {
class ShaderFilter;
}

namespace flixel::effects::postprocess {

class PostProcess : public Object {
 public:
  using Self = PostProcess;
  void construct(const String& fragmentShader = nullptr);

  Ref<openfl::display::Shader> shader;
  PROPERTY_READER(bool, enabled);
  virtual void enable();  // adds the shader after the game's other filters
  virtual void disable();
  virtual void setUniform(const String& uniform, double value);  // ignored if the shader doesn't declare it
  virtual void update(double /*elapsed*/) {}
  virtual void destroy() { disable(); }
  bool get_enabled();

 private:
  Ref<openfl::filters::ShaderFilter> filter_;
};

}  // namespace flixel::effects::postprocess
