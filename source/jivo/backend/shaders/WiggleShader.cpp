/*
 * Supplies a fragment shader that reads the bitmap at a coordinate displaced by a sine wave, then
 * looks up its uniforms so that WiggleEffect can set them.
 */
#include "jivo/backend/shaders/WiggleShader.h"

namespace jivo::backend::shaders {

void WiggleShader::construct() {
  // DREAMY moves each row sideways and WAVY each column up or down; the heat waves stretch and
  // squeeze along one axis, and FLAG moves both. An amplitude of 0.02 shifts a coordinate by at
  // most 2% of the texture.
  FlxGraphicsShader::construct(R"(#pragma header

const int EFFECT_TYPE_DREAMY = 0;
const int EFFECT_TYPE_WAVY = 1;
const int EFFECT_TYPE_HEAT_WAVE_HORIZONTAL = 2;
const int EFFECT_TYPE_HEAT_WAVE_VERTICAL = 3;
const int EFFECT_TYPE_FLAG = 4;

uniform float uTime;
uniform int effectType;
uniform float uSpeed;
uniform float uFrequency;
uniform float uWaveAmplitude;

float wave(float place) {
  return sin(place + uTime * uSpeed) * uWaveAmplitude;
}

void main() {
  vec2 pt = openfl_TextureCoordv;
  vec2 moved = pt;
  if (effectType == EFFECT_TYPE_DREAMY || effectType == EFFECT_TYPE_HEAT_WAVE_HORIZONTAL) {
    moved.x += wave((effectType == EFFECT_TYPE_DREAMY ? pt.y : pt.x) * uFrequency);
  } else if (effectType == EFFECT_TYPE_WAVY || effectType == EFFECT_TYPE_HEAT_WAVE_VERTICAL) {
    moved.y += wave((effectType == EFFECT_TYPE_WAVY ? pt.x : pt.y) * uFrequency);
  } else if (effectType == EFFECT_TYPE_FLAG) {
    moved += vec2(wave(pt.x * uFrequency + 5.0 * pt.y), wave(pt.y * uFrequency + 10.0 * pt.x));
  }
  gl_FragColor = texture2D(bitmap, moved);
}
)"_s);
  // These names must equal the uniforms declared in the source, which the base class has to
  // receive first.
  const auto find = [this](const String& name) { return data[name].to<Ref<openfl::display::ShaderParameter>>(); };
  uTime = find("uTime"_s);
  effectType = find("effectType"_s);
  uSpeed = find("uSpeed"_s);
  uFrequency = find("uFrequency"_s);
  uWaveAmplitude = find("uWaveAmplitude"_s);
}

}  // namespace jivo::backend::shaders
