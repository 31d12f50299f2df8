// GLSL shaders, mostly written by mods. The sources are searched for what they declare; each name then
// has an entry in "data" that scripts write:
//
//   shader.data.strength.value = [0.5];   shader.data.noise.input = bitmap;
//
// Nothing is compiled before the shader first draws. One that doesn't compile says so in the log, once,
// and draws as if there was none. Values are taken at the moment of each drawing, so one shader can draw
// several sprites with different ones.
#pragma once

#include <vector>

#include "openfl/display/ShaderInput.h"
#include "openfl/display/ShaderParameter.h"
#include "openfl/display3D/Context3D.h"
#include "openfl/display3D/Program3D.h"
#include "runtime/runtime.h"

namespace openfl::display {

struct ShaderPrecision : Abstract {
  static constexpr int FAST = 0;
  static constexpr int FULL = 1;
};

class Shader : public Object {
 public:
  using Self = Shader;
  PROPERTY_FULL(Record, data);  // what the present sources declare
  int precisionHint = ShaderPrecision::FULL;
  Ref<display3D::Program3D> program;
  int glProgram = 0;
  PROPERTY_ACCESSORS(String, glFragmentSource);
  PROPERTY_ACCESSORS(String, glVertexSource);

  Ref<display3D::Context3D> __context;  // null until the shader first draws
  String __glFragmentSource;
  String __glVertexSource;
  bool __glSourceDirty = true;
  bool __isGenerated = false;
  Array<Ref<ShaderInput>> __inputBitmapData;
  Array<Ref<ShaderParameter>> __paramBool;
  Array<Ref<ShaderParameter>> __paramFloat;
  Array<Ref<ShaderParameter>> __paramInt;
  // What the renderer fills in, where the sources declare it.
  Ref<ShaderInput> __bitmap;
  Ref<ShaderInput> __texture;
  Ref<ShaderParameter> __alpha;
  Ref<ShaderParameter> __colorMultiplier;
  Ref<ShaderParameter> __colorOffset;
  Ref<ShaderParameter> __hasColorTransform;
  Ref<ShaderParameter> __matrix;
  Ref<ShaderParameter> __position;
  Ref<ShaderParameter> __textureCoord;
  Ref<ShaderParameter> __textureSize;

  // Sources that were set before stay.
  void construct();
  Record get_data();
  Record set_data(const Record& value) { return data.value = value; }
  String get_glFragmentSource() const { return __glFragmentSource; }
  String get_glVertexSource() const { return __glVertexSource; }
  // Reads the sources when they changed, and compiles them once there is a context.
  virtual void __initGL();
  // Finds the declarations of one kind, "uniform" or "attribute".
  virtual void __processGLData(const String& source, const String& storageType);
  // Before each drawing.
  virtual void __update();
  virtual String set_glFragmentSource(const String& value);
  virtual String set_glVertexSource(const String& value);
  // Logs what the compiler says; never throws.
  Ref<display3D::Program3D> __createGLProgram(const String& vertexSource, const String& fragmentSource);

  // The program with the values of this moment. It also holds on to their pictures.
  struct State {
    struct Input {
      int index;
      Ref<BitmapData> bitmap;
      bool smooth, repeat;
      bool operator==(const Input& other) const {
        return index == other.index && bitmap.get() == other.bitmap.get() && smooth == other.smooth &&
               repeat == other.repeat;
      }
    };
    Ref<display3D::Program3D> program;
    std::vector<double> values;  // for each parameter its index, the count and the values
    std::vector<Input> inputs;
    bool operator==(const State& other) const {
      return program.get() == other.program.get() && values == other.values && inputs == other.inputs;
    }
    // Hands the values over; null, which draws plainly, when the program is broken.
    renderer::Program* apply() const;
  };
  HIDDEN void capture(State& state);
  // Before a drawing: where in the texture the picture stands that the shader draws, in pixels. That is a
  // camera among the margins of its filters, or a frame in its atlas.
  HIDDEN virtual void setArea(double, double, double, double) {}
  // Both at once, for drawing immediately.
  HIDDEN renderer::Program* prepareProgram();

 protected:
  // Replaces "#pragma header" and "#pragma body".
  static String expand(const String& source, const char* header, const char* body);
  // The text that the compiler gets for a source, and the name under which its author knows a line of it.
  HIDDEN virtual String complete(const String& source) const;
  HIDDEN virtual String place(bool fragment, int line) const;
  void declare(std::string_view type, std::string_view name, bool uniform);

 private:
  void readSources();
};

}  // namespace openfl::display
