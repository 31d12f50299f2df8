/*
 * Makes glows and shadows from an object's alpha: a BlurFilter softens the shape, then a last pass
 * tints and shifts it. join() tells how the result is combined with the original. The drop shadow
 * is a glow with an offset, which it supplies by overriding shiftX() and shiftY(). Call passes()
 * before prepare(), as it hands the current settings to the inner blur.
 */
#include "openfl/filters/GlowFilter.h"

#include <cmath>
#include <numbers>

#include "openfl/display/GraphicsShader.h"

namespace openfl::filters {

// Uses only the alpha of the blurred image. For an inner effect it is inverted, so the tint is
// strongest near the edges and fades towards the middle. The strength may push alpha up to 1 but
// not beyond: 0.4 * 2 = 0.8, 0.7 * 2 = 1. The output has premultiplied alpha.
constexpr const char* glowSource = R"(#pragma header
uniform vec4 tint;
uniform vec2 shift;
uniform float strength;
uniform float inner;

void main() {
  float shape = texture2D(bitmap, openfl_TextureCoordv - shift / openfl_TextureSize).a;
  float alpha = min(mix(shape, 1.0 - shape, inner) * strength, 1.0) * tint.a;
  gl_FragColor = vec4(tint.rgb * alpha, alpha);
}
)";

GlowFilter::~GlowFilter() = default;

void GlowFilter::construct(int newColor, double newAlpha, double newBlurX, double newBlurY, double newStrength,
                           int newQuality, bool isInner, bool knocksOut) {
  color = newColor;
  alpha = newAlpha;
  blurX = newBlurX;
  blurY = newBlurY;
  strength = newStrength;
  quality = newQuality;
  inner = isInner;
  knockout = knocksOut;
  // passes(), margin() and prepare() use this without a check, so construct() must have run.
  blur_ = make<BlurFilter>();
}

Ref<BitmapFilter> GlowFilter::clone() {
  return make<GlowFilter>(color, alpha, blurX, blurY, strength, quality, inner, knockout);
}

// Copies the settings first, because scripts can change the public fields at any time. The extra
// pass is the tint; with a quality of 0 it is the only one.
int GlowFilter::passes() const {
  blur_->blurX = blurX;
  blur_->blurY = blurY;
  blur_->quality = quality;
  return blur_->passes() + 1;
}

BitmapFilter::Margin GlowFilter::margin() const {
  // An inner effect shows only where the original is visible, so it needs no extra space.
  if (inner) return {};
  // Called only to update the settings of blur_; the count isn't needed.
  passes();
  const Margin blurred = blur_->margin();
  const auto beyond = [](int blur, double shift) {
    // The limit keeps the conversion to int in range for huge distances. A side that the shadow
    // moves away from gets 0 rather than a negative margin.
    return std::max(blur + static_cast<int>(std::ceil(std::clamp(shift, -4096.0, 4096.0))), 0);
  };
  // For a default drop shadow the blur reaches 2 pixels and the shift is about 2.83 on both axes:
  // the margin is 2 - 2 = 0 at the left and top, and 2 + 3 = 5 at the right and bottom.
  return {beyond(blurred.left, -shiftX()), beyond(blurred.top, -shiftY()), beyond(blurred.right, shiftX()),
          beyond(blurred.bottom, shiftY())};
}

display::Shader* GlowFilter::prepare(int pass) {
  // With a quality of 1, passes 0 and 1 blur, and pass 2 goes on to the tint.
  if (pass < blur_->passes()) return blur_->prepare(pass);
  if (!shader_) shader_ = make<display::GraphicsShader>(glowSource);
  // The names must match the uniforms in glowSource. The colour is split into bytes and scaled to
  // 0..1: 0xff0000 gives 1, 0, 0.
  const auto set = [&](const char* name, const Array<double>& value) {
    shader_->data[name].to<Ref<display::ShaderParameter>>()->value = value.as<Value>();
  };
  set("tint", {(color >> 16 & 255) / 255.0, (color >> 8 & 255) / 255.0, (color & 255) / 255.0, alpha});
  set("shift", {shiftX(), shiftY()});
  set("strength", {strength});
  set("inner", {inner ? 1.0 : 0.0});
  return shader_;
}

BitmapFilter::Join GlowFilter::join() const {
  if (inner) return knockout ? Join::Within : Join::Under;
  return knockout ? Join::Without : Join::Over;
}

void DropShadowFilter::construct(double newDistance, double newAngle, int newColor, double newAlpha, double newBlurX,
                                 double newBlurY, double newStrength, int newQuality, bool isInner, bool knocksOut,
                                 bool hides) {
  // Also creates the inner blur, so it can't be left out.
  GlowFilter::construct(newColor, newAlpha, newBlurX, newBlurY, newStrength, newQuality, isInner, knocksOut);
  distance = newDistance;
  angle = newAngle;
  hideObject = hides;
}

Ref<BitmapFilter> DropShadowFilter::clone() {
  return make<DropShadowFilter>(distance, angle, color, alpha, blurX, blurY, strength, quality, inner, knockout,
                                hideObject);
}

BitmapFilter::Join DropShadowFilter::join() const {
  // Hiding the object takes precedence over "knockout". An outer shadow is then shown whole, even
  // where the object was; an inner one is still cut to the object's shape.
  return !hideObject ? GlowFilter::join() : inner ? Join::Within : Join::None;
}

// Converts degrees to radians. A distance of 4 at 90 degrees gives about 0 here and 4 in shiftY(),
// which is downwards.
double DropShadowFilter::shiftX() const { return distance * std::cos(angle * std::numbers::pi / 180); }
double DropShadowFilter::shiftY() const { return distance * std::sin(angle * std::numbers::pi / 180); }

}  // namespace openfl::filters
