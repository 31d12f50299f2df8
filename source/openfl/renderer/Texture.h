// Texture on the GPU: RGBA, 8 bits per channel, premultiplied alpha, top row first. Or a single channel, for shaders
// that combine several textures.
// Textures may be created, used and freed on any thread, and in programs without a graphics context. On a thread
// without the context, create() fails, and freed textures are deleted later, by the renderer.
#pragma once

#include <cstdint>

namespace openfl::renderer {

class Texture {
 public:
  Texture() = default;
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;
  ~Texture() { release(); }

  // Maximum width and height of a texture; 0 without a context.
  static int maxSize();

  enum class Kind : std::uint8_t { rgba, single };

  // Creates the texture from pixels, or a transparent texture if "bytes" is null. Replaces an existing texture. False
  // if the size is invalid, memory is short or there is no context: then this texture is invalid.
  bool create(int width, int height, const std::uint8_t* bytes = nullptr, Kind kind = Kind::rgba);

  // Replaces the pixels of an area, which must be inside the texture. "stride" is the length of a source row in pixels;
  // 0 means "width".
  bool update(int x, int y, int width, int height, const std::uint8_t* bytes, int stride = 0);

  void release();

  bool valid() const { return name_ != 0; }
  int width() const { return width_; }
  int height() const { return height_; }
  // OpenGL's name of the texture, for GL code outside the renderer.
  unsigned name() const { return name_; }
  // Changes whenever the pixels change, and is never the same for two textures. Cache key for results that depend on
  // the pixels.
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
