#include "openfl/display/VideoPicture.h"

#include "openfl/display/BitmapData.h"
#include "openfl/display3D/textures/TextureBase.h"
#include "openfl/renderer/Renderer.h"

namespace openfl::display {
namespace {

constexpr const char* kVertexSource = R"(#version 120
attribute vec4 openfl_Position;
attribute vec2 openfl_TextureCoord;
uniform mat4 openfl_Matrix;
varying vec2 coord;
void main() {
  coord = openfl_TextureCoord;
  gl_Position = openfl_Matrix * openfl_Position;
})";

constexpr const char* kFragmentSource = R"(#version 120
uniform sampler2D bitmap;
uniform sampler2D second;
uniform sampler2D third;
uniform mat3 colors;
uniform vec3 black;
varying vec2 coord;
void main() {
  vec3 parts = vec3(texture2D(bitmap, coord).r, texture2D(second, coord).r, texture2D(third, coord).r);
  gl_FragColor = vec4(clamp(colors * (parts - black), 0.0, 1.0), 1.0);
})";

}  // namespace

VideoPicture::VideoPicture() : program_(kVertexSource, kFragmentSource) {}
VideoPicture::~VideoPicture() = default;

void VideoPicture::show(const lime::media::VideoFile::Picture& picture) {
  auto* const renderer = renderer::Renderer::current();
  if (!renderer || !program_.valid()) return;
  const int width = picture.planes[0].width, height = picture.planes[0].height;
  for (int i = 0; i < 3; ++i) {
    const auto& plane = picture.planes[i];
    renderer::Texture& texture = planes_[i];
    if (texture.width() != plane.width || texture.height() != plane.height)
      texture.create(plane.width, plane.height, nullptr, renderer::Texture::Kind::single);
    texture.update(0, 0, plane.width, plane.height, plane.data, plane.stride);
  }
  if (!bitmap_ || bitmap_->width != width || bitmap_->height != height) {
    auto made = make<display3D::textures::TextureBase>();
    made->texture.create(width, height);
    bitmap_ = BitmapData::fromTexture(made);
    if (!bitmap_) return;
  }
  program_.set("colors", picture.colors);
  program_.set("black", picture.black);
  program_.setTexture("second", &planes_[1], true);
  program_.setTexture("third", &planes_[2], true);
  renderer->pushTarget(*bitmap_->texture());
  renderer->drawQuad({.texture = &planes_[0], .program = &program_}, {},
                     {0, 0, static_cast<float>(width), static_cast<float>(height)});
  renderer->popTarget();
}

}  // namespace openfl::display
