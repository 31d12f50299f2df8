// Draws another sprite, the target, with effects. The target needn't be added to the state. If it is, make it
// invisible, or it is also drawn without effects.
#pragma once

#include "flixel/FlxSprite.h"
#include "flixel/addons/effects/chainable/IFlxEffect.h"

namespace flixel::addons::effects::chainable {

class FlxEffectSprite : public FlxSprite {
 public:
  using Self = FlxEffectSprite;
  void construct(const Ref<FlxSprite>& target = {}, const Array<Ref<IFlxEffect>>& effects = {});

  Ref<FlxSprite> target;
  Array<Ref<IFlxEffect>> effects;
  bool effectsEnabled = true;

  void update(double elapsed) override;
  void draw() override;
  void destroy() override;
};

// Trail of an effect sprite: copies of its bitmap at its previous positions.
class FlxTrailEffect : public IFlxEffect {
 public:
  using Self = FlxTrailEffect;
  // Each copy is "alpha" times as opaque as the next newer copy.
  void construct(const Ref<FlxEffectSprite>& target = {}, int length = 6, double alpha = 0.6, int framesDelay = 1);
  Ref<FlxEffectSprite> target;
  int length = 6;
  double alpha = 0.6;
  int framesDelay = 1;
  void update(double elapsed) override;
  Ref<BitmapData> apply(const Ref<BitmapData>& bitmapData) override;
  void destroy() override;

 private:
  struct Place {
    double x, y;
  };
  std::vector<Place> places_;  // the target's previous positions, newest first
  int counter_ = 0;
};

}  // namespace flixel::addons::effects::chainable
