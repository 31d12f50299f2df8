#pragma once

#include "runtime/runtime.h"

namespace flixel::animation {

class FlxAnimationController;

class FlxBaseAnimation : public Object {
 public:
  using Self = FlxBaseAnimation;
  void construct(const Ref<FlxAnimationController>& parent, const String& name) {
    parent_ = parent;
    guest_ = parent;
    this->name = name;
  }

  String name;
  PROPERTY_READER(Ref<FlxAnimationController>, parent);  // null once it was removed
  PROPERTY(int, curIndex) = 0;                           // into the sprite's frames; writing it shows that frame

  Ref<FlxAnimationController> get_parent();
  virtual int set_curIndex(int value);
  virtual void update(double) {}
  virtual void destroy() { belongTo(nullptr); }
  virtual Ref<FlxBaseAnimation> clone(FlxAnimationController* newParent);
  // As one of those that the controller holds: from then on the controller keeps "parent" right.
  HIDDEN void belongTo(FlxAnimationController* controller) {
    parent_ = controller;
    guest_ = nullptr;
  }

 protected:
  FlxAnimationController* parent_ = nullptr;

 private:
  Ref<FlxAnimationController> guest_;  // the parent, where that doesn't hold this
};

}  // namespace flixel::animation
