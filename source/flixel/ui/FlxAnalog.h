// Virtual analog stick on the screen, for touch and the mouse.
#pragma once

#include "flixel/group/FlxTypedSpriteGroup.h"
#include "flixel/input/FlxPointer.h"

namespace flixel::ui {

class FlxAnalog : public FlxTypedSpriteGroup {
 public:
  using Self = FlxAnalog;
  // x and y are the centre of the stick. "ease": fraction of the remaining distance that the released stick moves back
  // to its centre in each frame, 0 to 1.
  void construct(double x = 0, double y = 0, double radius = 0, double ease = 0.25);

  Ref<FlxSprite> thumb, base;
  double amount = 0;  // how far the stick is tilted, 0 to 1
  Function onDown, onPressed, onUp;
  PROPERTY_READER(bool, pressed);
  PROPERTY_READER(bool, justPressed);
  PROPERTY_READER(bool, justReleased);
  PROPERTY_READER(double, stickAngle);  // degrees; 0 is to the right

  void update(double elapsed) override;
  void destroy() override;
  bool get_pressed() { return held_; }
  bool get_justPressed() { return held_ && !before_; }
  bool get_justReleased() { return !held_ && before_; }
  double get_stickAngle() { return angle_; }

 private:
  // The touch or mouse that holds the stick, or has just pressed it; null if there is none.
  Ref<input::FlxPointer> holder();
  Ref<input::FlxPointer> pointer_;
  double radius_ = 0, ease_ = 0.25, angle_ = 0, thumbX_ = 0, thumbY_ = 0;
  bool held_ = false, before_ = false;
};

}  // namespace flixel::ui
