// A rectangle in which sprites leave fading trails.
#pragma once

#include "flixel/FlxSprite.h"
#include "flixel/group/FlxTypedGroup.h"

namespace flixel::addons::effects {

class FlxTrailArea : public FlxSprite {
 public:
  using Self = FlxTrailArea;
  // Every "delay" frames, the bitmap's alpha is multiplied by "alphaMultiplier", then the sprites are drawn onto it.
  void construct(int x = 0, int y = 0, int width = 0, int height = 0, double alphaMultiplier = 0.8, int delay = 2,
                 bool simpleRender = false, bool antialiasing = false, Null<int> trailBlendMode = {});

  Ref<FlxTypedGroup> group;  // sprites that leave trails
  int delay = 2;
  bool simpleRender = false;  // draws the sprites without rotation and scale
  Null<int> blendMode;
  double redMultiplier = 1, greenMultiplier = 1, blueMultiplier = 1, alphaMultiplier = 0.8;
  double redOffset = 0, greenOffset = 0, blueOffset = 0, alphaOffset = 0;

  virtual Ref<FlxSprite> add(const Ref<FlxSprite>& sprite);
  virtual void resetTrail();
  virtual void setSize(double width, double height) override;
  void draw() override;
  void destroy() override;

 private:
  int counter_ = 0;
};

}  // namespace flixel::addons::effects
