// The base of the engine's and the mods' shaders. What the sources declare are plain fields to scripts:
//
//   var shader = new JivoShader(fragment);   // "uniform float strength;"
//   shader.strength = 0.5;                   // a value of a wrong type is an error in this line
//   sprite.shader = shader;
//
// The search for declarations is a simple one, and mods count on how it reads: "uniform", a type and one name,
// each after a single space, in comments too.
#pragma once

#include "flixel/graphics/tile/FlxGraphicsShader.h"
#include "vscript/Extension.h"

namespace jivo::backend::shaders {

class JivoShader : public flixel::graphics::tile::FlxGraphicsShader, public vscript::IVScriptCustomBehaviour {
 public:
  static const Array<String> __instanceFields;  // its own names; all others are those of uniforms
  String glslVer = "120"_s;

  // A source that is left out draws plainly.
  void construct(const String& frag = nullptr, const String& vert = nullptr, const String& version = "120"_s);
  void __initGL() override { FlxGraphicsShader::__initGL(); }  // here for the scripts that extend the class
  void __processGLData(const String& source, const String& storageType) override;
  String set_glFragmentSource(const String& value) override;
  String set_glVertexSource(const String& value) override;
  Value hget(const String& name) override;
  Value hset(const String& name, const Value& value) override;
  // Tweens read and write uniforms like scripts; the bare fields are the parameters.
  HIDDEN bool readOwn(const String& name, bool accessors, Value& value) override;
  HIDDEN bool writeOwn(const String& name, bool accessors, const Value& value) override;

 protected:
  HIDDEN String complete(const String& source) const override;
  HIDDEN String place(bool fragment, int line) const override;
  // The line of a source as it was written.
  int lineOf(bool fragment, int line) const;
};

}  // namespace jivo::backend::shaders
