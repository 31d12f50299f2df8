#pragma once

#include "runtime/runtime.h"

namespace flixel::animation {

class FlxAnimationController;

class FlxBaseAnimation : public Object {
 public:
  using Self = FlxBaseAnimation;
  FlxBaseAnimation() { freeAfterFrame(); }  // showing a frame may run a script that removes this animation
  void construct(const Ref<FlxAnimationController>& parent, const String& name) {
    parent_ = parent;
    strongParent_ = parent;
    this->name = name;
  }

  String name;
  PROPERTY_READER(Ref<FlxAnimationController>, parent);  // null after this animation was removed
  PROPERTY(int, curIndex) = 0;                           // index into the sprite's frames; setting it shows that frame

  Ref<FlxAnimationController> get_parent();
  virtual int set_curIndex(int value);
  virtual void update(double) {}
  virtual void destroy() { belongTo(nullptr); }
  virtual Ref<FlxBaseAnimation> clone(FlxAnimationController* newParent);
  // Called by the controller that stores this animation. The controller must clear "parent" before it is freed.
  HIDDEN void belongTo(FlxAnimationController* controller) {
    parent_ = controller;
    strongParent_ = nullptr;
  }

 protected:
  FlxAnimationController* parent_ = nullptr;

 private:
  Ref<FlxAnimationController> strongParent_;  // null if the parent stores this animation; else keeps the parent alive
};

}  // namespace flixel::animation
