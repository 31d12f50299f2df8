/*
 * Mirrors the parameters of a wave effect into the uniforms of its shader, while update() adds
 * each frame's seconds to the time that makes the wave move.
 */
#include "jivo/backend/shaders/WiggleEffect.h"

namespace jivo::backend::shaders {

void WiggleEffect::construct() {
  effectType.value = WiggleEffectType::DREAMY();
  shader = make<WiggleShader>();
  // update() reads element 0, so the array needs a start value.
  shader->uTime->value = {0};
}

void WiggleEffect::update(double elapsed) {
  Array<Value>& time = shader->uTime->value;
  time.set(0, time[0].toFloat() + elapsed);
}

Ref<WiggleEffectType> WiggleEffect::set_effectType(const Ref<WiggleEffectType>& value) {
  // Null becomes -1, which matches no branch of the shader and leaves the picture unshifted.
  shader->effectType->value = {value ? value->index() : -1};
  return effectType.value = value;
}

double WiggleEffect::set_waveSpeed(double value) {
  shader->uSpeed->value = {value};
  return waveSpeed.value = value;
}

double WiggleEffect::set_waveFrequency(double value) {
  shader->uFrequency->value = {value};
  return waveFrequency.value = value;
}

double WiggleEffect::set_waveAmplitude(double value) {
  shader->uWaveAmplitude->value = {value};
  return waveAmplitude.value = value;
}

}  // namespace jivo::backend::shaders
