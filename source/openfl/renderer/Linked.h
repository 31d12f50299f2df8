// The linked OpenGL program of a Program, with the values of its uniforms. Shared with the renderer, because a batch
// that isn't drawn yet may outlive the Program.
#pragma once

#include "openfl/renderer/Program.h"

namespace openfl::renderer {

// Locations of the vertex attributes. Alpha and colours have two locations each, because shaders may declare them by
// either name, or by both.
enum Attribute : unsigned {
  position,
  coordinate,
  alpha,
  multiplier,
  offset,
  plainAlpha,
  plainMultiplier,
  plainOffset,
  attributeCount
};

struct Program::Linked {
  ~Linked();
  // Activates the program and uploads the uniforms that have changed. The program's own samplers use the texture units
  // from 1 on, because unit 0 is for the drawn texture.
  void use();
  void setProjection(const float (&matrix)[16]);
  void setTextureSize(int width, int height);
  void setColorTransform(bool used);

  struct Input {
    int uniform;
    unsigned texture = 0, sampler = 0;
  };

  unsigned name = 0;
  std::vector<Variable> uniforms, attributes;
  std::vector<double> values;        // of all uniforms, one after the other
  std::vector<double> initial;       // default values, from the initialisers in the GLSL source
  std::vector<std::size_t> offsets;  // index of each uniform's first value
  std::vector<char> changed;         // for each uniform: whether it must be uploaded
  bool anyChanged = false;
  std::vector<Input> inputs;
  // Shaders that declare both "alpha" and "openfl_Alpha" multiply them. So only "alpha" gets the sprite's alpha, and
  // "openfl_Alpha" is 1: otherwise, alpha would be applied twice.
  bool hasBothAlphas = false;

  int projection = -1, textureSize = -1, hasTransform = -1, hasColorTransforms[2] = {-1, -1};
  float sentProjection[16] = {};
  int sentWidth = -1, sentHeight = -1, sentColorTransform = -1;
};

// The first error in a compiler's log, with its line.
Program::Fault firstError(Program::Fault::Source source, const std::string& log);

}  // namespace openfl::renderer
