#pragma once

#include "runtime/runtime.h"

namespace flixel::animation {

class FlxAnimationController;

class FlxBaseAnimation : public Object {
 public:
  using Self = FlxBaseAnimation;
  void construct(FlxAnimationController* parent, const String& name) {
    parent_ = parent;
    this->name = name;
  }

  String name;
  PROPERTY_READER(Ref<FlxAnimationController>, parent);  // null once it was removed
  PROPERTY(int, curIndex) = 0;  // into the sprite's frames; writing it shows that frame

  Ref<FlxAnimationController> get_parent();
  virtual int set_curIndex(int value);
  virtual void update(double) {}
  virtual void destroy() { parent_ = nullptr; }
  virtual Ref<FlxBaseAnimation> clone(FlxAnimationController* newParent);

 protected:
  FlxAnimationController* parent_ = nullptr;  // which owns this
};

}  // namespace flixel::animation
