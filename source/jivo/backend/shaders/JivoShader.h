// Shader with sources from mods. Scripts access its uniforms like fields:
//
//   var shader = new JivoShader(fragment);   // "uniform float strength;"
//   shader.strength = 0.5;                   // a value of a wrong type is an error in this line
//   sprite.shader = shader;
//
// Uniforms are found by a simple search for "uniform", a type and one name, each after a single space, even in
// comments. Mods rely on that.
#pragma once

#include "flixel/graphics/tile/FlxGraphicsShader.h"
#include "vscript/Extension.h"

namespace jivo::backend::shaders {

class JivoShader : public flixel::graphics::tile::FlxGraphicsShader, public vscript::IVScriptCustomBehaviour {
 public:
  static const Array<String> __instanceFields;  // fields of this class; all other names are uniforms
  String glslVer = "120"_s;

  // If a source is null, the default source is used.
  void construct(const String& frag = nullptr, const String& vert = nullptr, const String& version = "120"_s);
  void __initGL() override { FlxGraphicsShader::__initGL(); }  // so that script classes can override it
  void __processGLData(const String& source, const String& storageType) override;
  String set_glFragmentSource(const String& value) override;
  String set_glVertexSource(const String& value) override;
  Value hget(const String& name) override;
  Value hset(const String& name, const Value& value) override;
  // Let reflection access uniforms as scripts do, because tweens use reflection. Without "accessors", readOwn() returns
  // the ShaderParameter instead of its value.
  HIDDEN bool readOwn(const String& name, bool accessors, Value& value) override;
  HIDDEN bool writeOwn(const String& name, bool accessors, const Value& value) override;

 protected:
  HIDDEN String complete(const String& source) const override;
  HIDDEN String place(bool fragment, int line) const override;
  // Converts a line number of the compiled source to the line number in the original source, where "#pragma header" and
  // "#pragma body" aren't replaced yet.
  int lineOf(bool fragment, int line) const;
};

}  // namespace jivo::backend::shaders
