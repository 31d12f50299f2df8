// Wave effect for sprites and cameras:
//
//   var effect = new WiggleEffect();
//   effect.effectType = WiggleEffectType.FLAG;
//   effect.waveSpeed = 2; effect.waveFrequency = 5; effect.waveAmplitude = 0.02;
//   sprite.shader = effect.shader;
//   function update(elapsed) effect.update(elapsed);
#pragma once

#include "jivo/backend/shaders/WiggleEffectType.h"
#include "jivo/backend/shaders/WiggleShader.h"

namespace jivo::backend::shaders {

class WiggleEffect : public Object {
 public:
  using Self = WiggleEffect;
  Ref<WiggleShader> shader;
  PROPERTY(Ref<WiggleEffectType>, effectType);
  PROPERTY(double, waveSpeed) = 0;
  PROPERTY(double, waveFrequency) = 0;  // number of waves across the bitmap, times 2 pi
  PROPERTY(double, waveAmplitude) = 0;  // as a fraction of the bitmap's size

  void construct();
  virtual void update(double elapsed);
  virtual Ref<WiggleEffectType> set_effectType(OPTIONAL const Ref<WiggleEffectType>& value);
  virtual double set_waveSpeed(double value);
  virtual double set_waveFrequency(double value);
  virtual double set_waveAmplitude(double value);
};

}  // namespace jivo::backend::shaders
