// Shader program. Its GLSL sources mostly come from mods, so this class doesn't trust them, and never throws. Uniforms
// can be listed and set by name, so that upper layers can offer each uniform as a field. The values are uploaded when
// the program next draws. If a value changes while a batch waits to be drawn with the program, the batch is drawn
// first, with the old values.
//
// Set by the renderer, if the program declares them:
//   attributes openfl_Position, openfl_TextureCoord, openfl_Alpha, openfl_ColorMultiplier,
//              openfl_ColorOffset (-255..255), and the last three also as alpha, colorMultiplier, colorOffset
//   uniforms   openfl_Matrix, openfl_TextureSize, openfl_HasColorTransform, hasTransform,
//              hasColorTransform, and the drawn texture as bitmap or openfl_Texture
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace openfl::renderer {

class Texture;

struct Variable {
  enum class Kind : std::uint8_t { boolean, integer, number, sampler, other };

  std::string name;
  Kind kind = Kind::other;
  // A vector has one column. The values of a matrix are stored column by column (column-major).
  int columns = 1, rows = 1;
  // Array length; 1 for a plain variable.
  int count = 1;
  int location = -1;

  int size() const { return columns * rows * count; }
};

class Program {
 public:
  // Compiles and links both sources as they are, so they must contain their #version line. If that fails, valid() is
  // false and fault() says why.
  Program(std::string_view vertexSource, std::string_view fragmentSource);
  Program(const Program&) = delete;
  Program& operator=(const Program&) = delete;
  ~Program();

  // An invalid program may be used for drawing: the built-in one replaces it.
  bool valid() const;
  // OpenGL's name of the program, for GL code outside the renderer.
  unsigned name() const;
  // The compiler's messages, including warnings; empty if there are none.
  const std::string& log() const { return log_; }
  // Why the program isn't valid: the first error, and its line.
  struct Fault {
    enum class Source : std::uint8_t { vertex, fragment, both } source = Source::both;
    int line = 0;  // 0 if unknown
    std::string text;
  };
  const Fault& fault() const { return fault_; }

  // The uniforms that may be set, without those that the renderer sets.
  std::span<const Variable> uniforms() const;
  std::span<const Variable> attributes() const;
  // Index of a uniform in uniforms(), or -1.
  int find(std::string_view name) const;

  // Sets the values of a uniform, converted to its declared type. Ignores surplus values; missing ones get their
  // default from the GLSL source. False if there is no such uniform.
  bool set(int uniform, std::span<const double> values);
  bool set(std::string_view name, std::span<const double> values) { return set(find(name), values); }

  // Sets the texture of a sampler; null for none. The texture must exist until the program has drawn.
  bool setTexture(int uniform, const Texture* texture, bool smooth = false, bool repeat = false);
  bool setTexture(std::string_view name, const Texture* texture, bool smooth = false, bool repeat = false) {
    return setTexture(find(name), texture, smooth, repeat);
  }

  struct Linked;

 private:
  friend class Renderer;
  std::shared_ptr<Linked> linked_;
  std::string log_;
  Fault fault_;
};

}  // namespace openfl::renderer
