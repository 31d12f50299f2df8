// A picture on the graphics card: RGBA, 8 bits each, colours premultiplied by alpha, first row on top. Or one
// channel of a picture, for shaders that put it together.
// Textures may be made, dropped and asked for anywhere, also in programs without a graphics context:
// then they simply never become valid. A texture that dies on a thread without the context leaves its
// remains to the renderer, which clears them away later.
#pragma once

#include <cstdint>

namespace openfl::renderer {

class Texture {
 public:
  Texture() = default;
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;
  ~Texture() { release(); }

  /// The longest side that the graphics card takes; 0 without a context.
  static int maxSize();

  enum class Kind : std::uint8_t { rgba, single };

  /// Makes (or remakes) the texture from bytes, or transparent when there are none. False, with the
  /// texture invalid, when the size is impossible, memory is short or there is no context.
  bool create(int width, int height, const std::uint8_t* bytes = nullptr, Kind kind = Kind::rgba);

  /// Replaces a part, which must lie inside. `stride` is the length of a source row in pixels when it
  /// differs from `width`.
  bool update(int x, int y, int width, int height, const std::uint8_t* bytes, int stride = 0);

  void release();

  bool valid() const { return name_ != 0; }
  int width() const { return width_; }
  int height() const { return height_; }
  /// The handle in OpenGL, for foreign GL code.
  unsigned name() const { return name_; }
  /// New with each change, and no other texture ever has the same: for those who keep something made from the picture.
  std::uint64_t version() const { return version_; }

 private:
  friend class Renderer;
  void bumpVersion() { version_ = ++versions_; }
  static inline std::uint64_t versions_ = 0;
  std::uint64_t version_ = 0;
  unsigned name_ = 0, framebuffer_ = 0;
  int width_ = 0, height_ = 0;
  Kind kind_ = Kind::rgba;
};

}  // namespace openfl::renderer
