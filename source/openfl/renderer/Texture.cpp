/*
 * Allocates, fills and frees OpenGL textures while keeping the batching renderer in step with
 * them. Creating and updating bind the texture directly, so both then tell the renderer that the
 * binding has changed. An update first flushes a batch that still needs the old pixels, and a
 * release makes the renderer forget the texture.
 */
#include "openfl/renderer/Texture.h"

#include <epoxy/gl.h>

#include <utility>

#include "openfl/renderer/DeferredDelete.h"
#include "openfl/renderer/Renderer.h"

namespace openfl::renderer {

static GLenum formatOf(Texture::Kind kind) { return kind == Texture::Kind::single ? GL_RED : GL_RGBA; }

int Texture::maxSize() {
  if (!Renderer::current()) return 0;
  GLint size = 0;
  glGetIntegerv(GL_MAX_TEXTURE_SIZE, &size);
  return size;
}

bool Texture::create(int width, int height, const std::uint8_t* bytes, Kind kind) {
  // Even if a check below fails, the previous image is gone.
  release();
  auto* const renderer = Renderer::current();
  if (!renderer || width <= 0 || height <= 0) return false;
  if (const int longest = maxSize(); width > longest || height > longest) return false;

  // Errors left by earlier calls would otherwise look like a failed allocation below.
  while (glGetError() != GL_NO_ERROR) {
  }
  glGenTextures(1, &name_);
  glBindTexture(GL_TEXTURE_2D, name_);
  glTexImage2D(GL_TEXTURE_2D, 0, kind == Kind::single ? GL_R8 : GL_RGBA8, width, height, 0, formatOf(kind),
               GL_UNSIGNED_BYTE, bytes);
  renderer->textureBindingChanged();
  if (glGetError() != GL_NO_ERROR) {
    release();
    return false;
  }
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);
  width_ = width;
  height_ = height;
  kind_ = kind;
  bumpVersion();
  // Without bytes, OpenGL leaves the contents undefined, so they are cleared to transparent.
  if (!bytes) {
    renderer->pushTarget(*this);
    renderer->clear({0, 0, 0, 0});
    renderer->popTarget();
  }
  return valid();
}

bool Texture::update(int x, int y, int width, int height, const std::uint8_t* bytes, int stride) {
  auto* const renderer = Renderer::current();
  // Subtracting avoids overflow in x + width: at x = 90 in a texture 100 wide, widths up to 10
  // pass.
  if (!renderer || !valid() || !bytes || x < 0 || y < 0 || width <= 0 || height <= 0 || width > width_ - x ||
      height > height_ - y || (stride != 0 && stride < width)) {
    return false;
  }
  renderer->flushIfUsed(*this);
  bumpVersion();
  glBindTexture(GL_TEXTURE_2D, name_);
  // The stride counts pixels, not bytes, and 0 means tightly packed rows, which create() relies
  // on.
  glPixelStorei(GL_UNPACK_ROW_LENGTH, stride);
  glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, formatOf(kind_), GL_UNSIGNED_BYTE, bytes);
  glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
  renderer->textureBindingChanged();
  return true;
}

void Texture::release() {
  if (!valid()) return;
  if (auto* const renderer = Renderer::current()) renderer->forget(*this);
  deleteLater(GlObject::framebuffer, std::exchange(framebuffer_, 0));
  deleteLater(GlObject::texture, std::exchange(name_, 0));
  width_ = height_ = 0;
}

}  // namespace openfl::renderer
