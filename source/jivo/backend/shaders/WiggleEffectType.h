/*
 * Names the wave patterns, whose indexes go to the shader as plain numbers, so the order here has
 * to match the EFFECT_TYPE constants in WiggleShader: FLAG, for example, is 4 in both.
 */
#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::shaders {

class WiggleEffectType : public EnumValue {
 public:
  static Ref<WiggleEffectType> DREAMY() { return value<WiggleEffectType>(0); }
  static Ref<WiggleEffectType> WAVY() { return value<WiggleEffectType>(1); }
  static Ref<WiggleEffectType> HEAT_WAVE_HORIZONTAL() { return value<WiggleEffectType>(2); }
  static Ref<WiggleEffectType> HEAT_WAVE_VERTICAL() { return value<WiggleEffectType>(3); }
  static Ref<WiggleEffectType> FLAG() { return value<WiggleEffectType>(4); }
};

}  // namespace jivo::backend::shaders
