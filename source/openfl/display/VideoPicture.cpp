/*
 * Turns decoded video frames into textures and draws the latest one. show() uploads the three
 * planes of a frame into single-channel textures, which are overwritten in place until a plane's
 * size changes. draw() first paints the whole area black, then draws the first plane as a bitmap,
 * with a shader that reads the other two planes as extra inputs. These inputs and the colour
 * parameters stay set in the shader between frames.
 */
#include "openfl/display/VideoPicture.h"

#include <algorithm>

#include "openfl/display/BitmapData.h"
#include "openfl/display/GraphicsShader.h"
#include "openfl/display/ShaderInput.h"
#include "openfl/display/ShaderParameter.h"
#include "openfl/display3D/textures/TextureBase.h"

namespace openfl::display {
namespace {

// A sample equal to black gives RGB 0. The clamp is needed because the matrix can yield values
// outside 0 to 1. Alpha multiplies all four channels, so the result is premultiplied.
constexpr const char* kSource = R"(#pragma header
uniform sampler2D second;
uniform sampler2D third;
uniform mat3 colors;
uniform vec3 black;

void main() {
  vec3 parts = vec3(texture2D(bitmap, openfl_TextureCoordv).r, texture2D(second, openfl_TextureCoordv).r,
                    texture2D(third, openfl_TextureCoordv).r);
  vec3 color = clamp(colors * (parts - black), 0.0, 1.0);
  if (openfl_HasColorTransform)
    color = clamp(openfl_ColorOffsetv.rgb + color * openfl_ColorMultiplierv.rgb, 0.0, 1.0);
  gl_FragColor = vec4(color, 1.0) * openfl_Alphav;
}
)";

Array<Value> listOf(std::span<const double> numbers) {
  Array<Value> list = Array<Value>::make();
  for (const double number : numbers) list.push(number);
  return list;
}

}  // namespace

VideoPicture::VideoPicture() : shader_(make<GraphicsShader>(kSource)) {}
VideoPicture::~VideoPicture() = default;

void VideoPicture::show(const lime::media::VideoFile::Picture& picture) {
  using renderer::Texture;
  aspect_ = picture.aspect;
  turns_ = picture.turns;
  for (int i = 0; i < 3; ++i) {
    const auto& plane = picture.planes[i];
    if (!planes_[i] || planes_[i]->width != plane.width || planes_[i]->height != plane.height) {
      auto made = make<display3D::textures::TextureBase>();
      made->texture.create(plane.width, plane.height, nullptr, Texture::Kind::single);
      planes_[i] = BitmapData::fromTexture(made);
      // The first plane needs no input here, as draw() passes it as the bitmap. The other inputs
      // must follow each new texture.
      if (i > 0) {
        const auto input = shader_->data[i == 1 ? "second"_s : "third"_s].to<Ref<ShaderInput>>();
        input->input = planes_[i];
        input->filter = display3D::Context3DTextureFilter::LINEAR;
      }
    }
    if (!planes_[i]) return;  // no graphics context
    planes_[i]->texture()->update(0, 0, plane.width, plane.height, plane.data, plane.stride);
  }
  // colors_ starts as zeros, so the first frame with a nonzero matrix sets both parameters.
  if (std::exchange(colors_, picture.colors) == picture.colors) return;
  shader_->data["colors"_s].to<Ref<ShaderParameter>>()->value = listOf(picture.colors);
  shader_->data["black"_s].to<Ref<ShaderParameter>>()->value = listOf(picture.black);
}

void VideoPicture::draw(Canvas& canvas, const RenderTransform& at, double width, double height) {
  if (std::find(planes_, std::end(planes_), nullptr) != std::end(planes_)) return;
  const auto w = static_cast<float>(width), h = static_cast<float>(height);
  const Vertex corners[] = {{0, 0, 0, 0}, {w, 0, 1, 0}, {0, h, 0, 1}, {w, h, 1, 1}};
  const int indices[] = {0, 1, 2, 2, 1, 3};
  canvas.drawTriangles(at, corners, indices, 0xff000000);

  const Ref<BitmapData>& light = planes_[0];
  // An area of 400 x 300 and an aspect of 2 give across 400 and down 200, with bars of 50 above
  // and below. The aspect is that of the turned picture: after an odd turn, wide is 200 and high
  // 400.
  const double across = std::min(width, height * aspect_), down = across / aspect_;
  const double wide = turns_ % 2 ? down : across, high = turns_ % 2 ? across : down;  // size before the rotation
  constexpr int kRight[] = {1, 0, -1, 0}, kDown[] = {0, 1, 0, -1};  // a pixel row's direction after 0..3 quarter turns
  // (x, y) is the step between pixels of a row, (nextX, nextY) that between rows. After one turn,
  // rows run down and follow each other leftwards, so the first pixel lies at the picture's top
  // right.
  const double x = kRight[turns_] * wide / light->width, y = kDown[turns_] * wide / light->width;
  const double nextX = -kDown[turns_] * high / light->height, nextY = kRight[turns_] * high / light->height;
  RenderTransform inside = at.at(x, y, nextX, nextY, (width - (x * light->width + nextX * light->height)) / 2,
                                 (height - (y * light->width + nextY * light->height)) / 2);
  inside.shader = shader_;
  canvas.drawBitmap(inside, light, 0, 0, light->width, light->height, true);
}

}  // namespace openfl::display
