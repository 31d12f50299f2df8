// A sprite for the mouse: it can be clicked, dragged, thrown, or hang on a spring.
//
// FlxMouseControl decides which one the mouse has; it is there as soon as one of these needs it.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel::addons::display {

class FlxExtendedSprite;

class FlxMouseSpring : public Object {
 public:
  void construct(const Ref<FlxExtendedSprite>& sprite = {}, bool retainVelocity = false, double tension = 0.1,
                 double friction = 0.95, double gravity = 0);
  Ref<FlxExtendedSprite> sprite;
  bool retainVelocity = false;                         // it flies on when let go
  double tension = 0.1, friction = 0.95, gravity = 0;  // for each 1/60 s

  virtual void update(double elapsed);
  virtual void reset();

 private:
  double vx_ = 0, vy_ = 0;
};

class FlxExtendedSprite : public FlxSprite {
 public:
  using Self = FlxExtendedSprite;
  int priorityID = 0;  // where several lie on each other the highest gets the mouse, then the one added last
  int clicks = 0;
  bool clickable = false, draggable = false, throwable = false;
  bool isPressed = false, isDragged = false;
  bool hasMouseSpring = false;
  double springX = 0, springY = 0;  // where on the sprite the spring holds it
  Ref<FlxMouseSpring> mouseSpring;
  // (sprite, x, y), with the mouse's place on the sprite.
  Function mousePressedCallback, mouseReleasedCallback, mouseStartDragCallback, mouseStopDragCallback;
  PROPERTY_READER(bool, mouseOver);
  PROPERTY_READER(double, mouseX);  // on the sprite
  PROPERTY_READER(double, mouseY);

  virtual void enableMouseClicks(bool onRelease, bool pixelPerfect = false, int alphaThreshold = 255);
  virtual void disableMouseClicks();
  // Stays within the rectangle, or the sprite, if one is given.
  virtual void enableMouseDrag(bool lockCenter = false, bool pixelPerfect = false, int alphaThreshold = 255,
                               const Ref<FlxRect>& boundsRect = {}, const Ref<FlxSprite>& boundsSprite = {});
  virtual void disableMouseDrag();
  virtual void setDragLock(bool allowHorizontal = true, bool allowVertical = true);
  // Flies on with the mouse's speed, in pixels a second, times these.
  virtual void enableMouseThrow(double xFactor, double yFactor);
  virtual void disableMouseThrow() { throwable = false; }
  virtual void enableMouseSnap(double snapX, double snapY, bool onDrag = true, bool onRelease = false);
  virtual void disableMouseSnap();
  // While it is held, or always.
  virtual Ref<FlxMouseSpring> enableMouseSpring(bool onPressed = true, bool retainVelocity = false,
                                                double tension = 0.1, double friction = 0.95, double gravity = 0);
  virtual void disableMouseSpring();
  // Falls, and slows down while nothing pushes it.
  virtual void setGravity(double gravityX, double gravityY, double frictionX = 500, double frictionY = 500,
                          double maxVelocityX = 10000, double maxVelocityY = 10000);

  void update(double elapsed) override;
  void destroy() override;
  bool get_mouseOver();
  double get_mouseX();
  double get_mouseY();

  // From FlxMouseControl.
  HIDDEN bool hit();
  HIDDEN void mousePressed();
  HIDDEN void mouseReleased();

 private:
  void startDrag();
  void stopDrag();
  void follow();
  void snap();
  bool clickOnRelease_ = false, pixelPerfect_ = false, lockCenter_ = false, springOnPressed_ = true;
  bool acrossAllowed_ = true, downAllowed_ = true, snapOnDrag_ = false, snapOnRelease_ = false;
  int alphaThreshold_ = 255;
  double dragX_ = 0, dragY_ = 0, throwX_ = 1, throwY_ = 1, snapX_ = 0, snapY_ = 0;
  Ref<FlxRect> boundsRect_;
  Ref<FlxSprite> boundsSprite_;
};

}  // namespace flixel::addons::display
