/*
 * Blurs in pairs of passes, one horizontal and one vertical, which costs far fewer texture reads
 * than averaging a whole rectangle. The renderer asks for passes() and margin(), then gets the
 * shader for each pass from prepare(). A single shader object serves all passes; only its "reach"
 * changes between them.
 */
#include "openfl/filters/BlurFilter.h"

#include <algorithm>
#include <cmath>

#include "openfl/display/GraphicsShader.h"

namespace openfl::filters {

namespace {

// Upper limit for blurX and blurY, which bounds the shader's loop: the radius is at most 127.5.
constexpr double kMost = 255;

// Box blur along one axis: averages the pixels within the radius. A pixel that is only partly within the radius has a
// smaller weight.
constexpr const char* blurSource = R"(#pragma header
uniform vec2 reach;

void main() {
  vec2 pixel = sign(reach) / openfl_TextureSize;
  float radius = reach.x + reach.y;
  vec4 sum = texture2D(bitmap, openfl_TextureCoordv);
  for (float i = 1.0; i < radius + 1.0; i += 1.0) {
    float weight = min(radius - i + 1.0, 1.0);
    sum += weight * (texture2D(bitmap, openfl_TextureCoordv - i * pixel) +
                     texture2D(bitmap, openfl_TextureCoordv + i * pixel));
  }
  gl_FragColor = sum / (1.0 + 2.0 * radius);
}
)";

// The blur size is the full width, so the radius is half: 4 gives 2, and the shader averages 1 + 2
// * 2 = 5 pixels. Zero and negative sizes give 0, which leaves pixels unchanged.
double radiusOf(double blur) { return blur > 0 ? std::min(blur, kMost) / 2 : 0; }

}  // namespace

BlurFilter::~BlurFilter() = default;

void BlurFilter::construct(double x, double y, int times) {
  blurX = x;
  blurY = y;
  quality = times;
}

Ref<BitmapFilter> BlurFilter::clone() { return make<BlurFilter>(blurX, blurY, quality); }

// Two passes per repetition: a quality of 3 gives 6. Limits the quality to 15; 0 or less means no
// blur at all.
int BlurFilter::passes() const { return std::clamp(quality, 0, 15) * 2; }

BitmapFilter::Margin BlurFilter::margin() const {
  // Each repetition spreads the image by another radius, rounded up to whole pixels. With blurX 5
  // and quality 2: ceil(2.5) * 2 = 6 pixels on the left and right. Using passes() applies the same
  // limit to the quality.
  const int times = passes() / 2, x = static_cast<int>(std::ceil(radiusOf(blurX))) * times,
            y = static_cast<int>(std::ceil(radiusOf(blurY))) * times;
  return {x, y, x, y};
}

display::Shader* BlurFilter::prepare(int pass) {
  if (!shader_) shader_ = make<display::GraphicsShader>(blurSource);
  // Even passes are horizontal, odd ones vertical.
  const bool across = pass % 2 == 0;
  const auto reach = shader_->data["reach"_s].to<Ref<display::ShaderParameter>>();
  // One component must be 0: the shader adds both to get the radius and takes the direction from
  // their signs.
  reach->value = Array<double>{across ? radiusOf(blurX) : 0, across ? 0 : radiusOf(blurY)}.as<Value>();
  return shader_;
}

}  // namespace openfl::filters
