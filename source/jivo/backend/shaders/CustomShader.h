// A shader from the files "shaders/NAME.frag" and "shaders/NAME.vert"; one that is missing draws plainly.
// F5 brings in what has changed there, and uniforms keep their values.
#pragma once

#include "jivo/backend/shaders/JivoShader.h"

namespace jivo::backend::shaders {

class CustomShader : public JivoShader {
 public:
  String path = ""_s;  // of both files: shaders of the same name have the same

  void construct(const String& name, const String& version = "120"_s);
  HIDDEN static void reloadChanged();

 protected:
  ~CustomShader() override;
  HIDDEN String place(bool fragment, int line) const override;

 private:
  String fragmentPath_, vertexPath_;
  String fragmentText_, vertexText_;  // null for no file
};

}  // namespace jivo::backend::shaders
