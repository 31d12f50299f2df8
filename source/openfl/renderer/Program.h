// A shader program from GLSL sources, which mostly come from mods: nothing here throws or trusts them.
// What the program declares can be read back and set by name, so that upper layers can offer each
// uniform as a field. Values are kept here and sent when the program next draws; a program that changes
// while sprites wait for it lets those go first, with the old values.
//
// Filled in by the renderer, when the program declares them:
//   attributes openfl_Position, openfl_TextureCoord, openfl_Alpha, openfl_ColorMultiplier,
//              openfl_ColorOffset (0..255), and the last three also as alpha, colorMultiplier, colorOffset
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
  /// A vector has one column; matrices are given column by column.
  int columns = 1, rows = 1;
  /// The array's length, 1 for a plain variable.
  int count = 1;
  int location = -1;

  int size() const { return columns * rows * count; }
};

class Program {
 public:
  /// Compiles and links both sources as they are (with their #version line). See `valid` and `log`.
  Program(std::string_view vertexSource, std::string_view fragmentSource);
  Program(const Program&) = delete;
  Program& operator=(const Program&) = delete;
  ~Program();

  /// Drawing with an invalid program is harmless and looks like drawing without one.
  bool valid() const;
  /// The handle in OpenGL, for foreign GL code.
  unsigned name() const;
  /// What the compiler had to say, warnings included; empty if nothing.
  const std::string& log() const { return log_; }
  /// Why it isn't valid: the first error, and where it stands.
  struct Fault {
    enum class Source : std::uint8_t { vertex, fragment, both } source = Source::both;
    int line = 0;  // 0 when the compiler names none
    std::string text;
  };
  const Fault& fault() const { return fault_; }

  /// All that may be set: without those that the renderer fills in.
  std::span<const Variable> uniforms() const;
  std::span<const Variable> attributes() const;
  /// The index of a uniform in `uniforms()`, or -1.
  int find(std::string_view name) const;

  /// Sets numbers, integers or booleans, converted to the declared type. Values beyond the declared
  /// size are dropped, missing ones are what the source gave them. False when there is no such uniform.
  bool set(int uniform, std::span<const double> values);
  bool set(std::string_view name, std::span<const double> values) { return set(find(name), values); }

  /// Gives a sampler its texture, which must outlive the drawing; null empties it.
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
