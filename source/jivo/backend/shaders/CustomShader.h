// Shader from the files "shaders/NAME.frag" and "shaders/NAME.vert". If a file is missing, the default source is used
// instead. F5 reloads changed files; uniforms keep their values.
#pragma once

#include "jivo/backend/shaders/JivoShader.h"

namespace jivo::backend::shaders {

class CustomShader : public JivoShader {
 public:
  String path = ""_s;  // paths of both files, joined: equal for shaders of the same name

  void construct(const String& name, const String& version = "120"_s);
  HIDDEN static void reloadChanged();

 protected:
  ~CustomShader() override;
  HIDDEN String place(bool fragment, int line) const override;

 private:
  String fragmentPath_, vertexPath_;
  String fragmentText_, vertexText_;  // null if the file is missing
};

}  // namespace jivo::backend::shaders
