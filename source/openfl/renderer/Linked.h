// The linked half of a program, shared with the batch that waits to be drawn with it.
#pragma once

#include "openfl/renderer/Program.h"

namespace openfl::renderer {

// The places where corners put their data. The colour data has two names each, because shaders may
// declare either or both.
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
  /// Makes the program current and sends what was set since the last time. Binds the samplers from
  /// texture unit 1 on; unit 0 is the drawn texture's.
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
  std::vector<double> values;        // of all uniforms, one behind the other
  std::vector<double> initial;       // what the source gave them
  std::vector<std::size_t> offsets;  // where each begins
  std::vector<char> changed;         // since they were sent
  bool anyChanged = false;
  std::vector<Input> inputs;
  // `alpha` and `openfl_Alpha` are multiplied by shaders that declare both.
  bool hasBothAlphas = false;

  int projection = -1, textureSize = -1, hasTransform = -1, hasColorTransforms[2] = {-1, -1};
  float sentProjection[16] = {};
  int sentWidth = -1, sentHeight = -1, sentColorTransform = -1;
};

/// What a compiler's log says first, and of which line.
Program::Fault firstError(Program::Fault::Source source, const std::string& log);

}  // namespace openfl::renderer
