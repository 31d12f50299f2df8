// GLSL shader, mostly written by mods. Each uniform, attribute and sampler that the sources declare has an entry in
// "data", through which scripts set it:
//
//   shader.data.strength.value = [0.5];   shader.data.noise.input = bitmap;
//
// The shader is compiled when it first draws. If that fails, the error is logged once, and sprites are drawn as without
// a shader. Values are read at each draw call, so one shader can draw several sprites with different values.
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
  PROPERTY_FULL(Record, data);  // an entry for each declaration in the sources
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
  // Entries for the variables that the renderer sets; null if the sources don't declare them.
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

  // Doesn't change the sources: subclasses set them before they call construct().
  void construct();
  Record get_data();
  Record set_data(const Record& value) { return data.value = value; }
  String get_glFragmentSource() const { return __glFragmentSource; }
  String get_glVertexSource() const { return __glVertexSource; }
  // Parses the sources if they have changed, and compiles them if there is a graphics context.
  virtual void __initGL();
  // Finds the declarations of one kind, "uniform" or "attribute".
  virtual void __processGLData(const String& source, const String& storageType);
  // Called before each draw call. Compiles the shader if its sources have changed.
  virtual void __update();
  virtual String set_glFragmentSource(const String& value);
  virtual String set_glVertexSource(const String& value);
  // Logs the compiler's errors; never throws.
  Ref<display3D::Program3D> __createGLProgram(const String& vertexSource, const String& fragmentSource);

  // Snapshot of the program, the values of its uniforms and the bitmaps of its samplers.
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
    std::vector<double> values;  // for each uniform: its index, the number of values, the values
    std::vector<Input> inputs;
    bool operator==(const State& other) const {
      return program.get() == other.program.get() && values == other.values && inputs == other.inputs;
    }
    // Passes the values to the program and returns the program. Null if the program is invalid: then objects are drawn
    // as without a shader.
    renderer::Program* apply() const;
  };
  HIDDEN void capture(State& state);
  // Called before drawing. Tells the shader which area of the texture contains the picture, in pixels (x, y, width,
  // height): a camera's texture also has margins for its filters, and an atlas has many frames.
  HIDDEN virtual void setArea(double, double, double, double) {}
  // capture() and apply() in one call, for drawing immediately.
  HIDDEN renderer::Program* prepareProgram();

 protected:
  // Replaces "#pragma header" and "#pragma body".
  static String expand(const String& source, const char* header, const char* body);
  // complete() returns the source as it is passed to the compiler. place() converts a line of that source to the file
  // and line that the author knows, for error messages.
  HIDDEN virtual String complete(const String& source) const;
  HIDDEN virtual String place(bool fragment, int line) const;
  void declare(std::string_view type, std::string_view name, bool uniform);

 private:
  void readSources();
};

}  // namespace openfl::display
