// Sprite with child sprites, which move, rotate, scale and fade with it. The children rotate about this sprite's
// centre.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel::addons::display {

class FlxNestedSprite : public FlxSprite {
 public:
  using Self = FlxNestedSprite;
  void construct(double x = 0, double y = 0, const Value& simpleGraphic = {});

  // The next fields are relative to the parent sprite. They have no effect without a parent.
  double relativeX = 0, relativeY = 0, relativeAngle = 0;
  double relativeAngularVelocity = 0, relativeAngularAcceleration = 0;
  double relativeAlpha = 1;
  Lazy<FlxBasePoint> relativeVelocity, relativeAcceleration, relativeScale;
  Array<Ref<FlxNestedSprite>> children = Array<Ref<FlxNestedSprite>>::make();
  PROPERTY_READER(int, count);

  virtual Ref<FlxNestedSprite> add(const Ref<FlxNestedSprite>& child);
  virtual Ref<FlxNestedSprite> remove(const Ref<FlxNestedSprite>& child);
  virtual Ref<FlxNestedSprite> removeAt(int index = 0);
  virtual void removeAll() { children.clear(); }
  void update(double elapsed) override;
  void draw() override;
  void destroy() override;
  int get_count() { return children ? children.length() : 0; }

 private:
  void updateChildren();
};

}  // namespace flixel::addons::display
