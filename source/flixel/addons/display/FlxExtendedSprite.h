// Sprite that can be clicked, dragged and thrown with the mouse, or pulled to the mouse by a spring.
//
// The plugin FlxMouseControl decides which sprite gets the mouse input. The plugin is added when the first sprite needs
// it.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel::addons::display {

class FlxExtendedSprite;

class FlxMouseSpring : public Object {
 public:
  void construct(const Ref<FlxExtendedSprite>& sprite = {}, bool retainVelocity = false, double tension = 0.1,
                 double friction = 0.95, double gravity = 0);
  Ref<FlxExtendedSprite> sprite;
  bool retainVelocity = false;  // the sprite keeps moving after the player has released it
  // In each 1/60 s, the speed is increased by tension times the distance to the mouse, and by gravity (downwards), then
  // multiplied by friction.
  double tension = 0.1, friction = 0.95, gravity = 0;

  virtual void update(double elapsed);
  virtual void reset();

 private:
  double vx_ = 0, vy_ = 0;
};

class FlxExtendedSprite : public FlxSprite {
 public:
  using Self = FlxExtendedSprite;
  int priorityID = 0;  // among overlapping sprites, the highest value gets the mouse; if equal, the sprite added last
  int clicks = 0;
  bool clickable = false, draggable = false, throwable = false;
  bool isPressed = false, isDragged = false;
  bool hasMouseSpring = false;
  double springX = 0, springY = 0;  // where the spring is attached, relative to the sprite
  Ref<FlxMouseSpring> mouseSpring;
  // Called with (sprite, x, y), where x and y are the mouse position relative to the sprite.
  Function mousePressedCallback, mouseReleasedCallback, mouseStartDragCallback, mouseStopDragCallback;
  PROPERTY_READER(bool, mouseOver);
  PROPERTY_READER(double, mouseX);  // mouse position relative to the sprite
  PROPERTY_READER(double, mouseY);

  virtual void enableMouseClicks(bool onRelease, bool pixelPerfect = false, int alphaThreshold = 255);
  virtual void disableMouseClicks();
  // Lets the player drag the sprite. With "boundsRect" or "boundsSprite", it can't be dragged out of that rectangle.
  virtual void enableMouseDrag(bool lockCenter = false, bool pixelPerfect = false, int alphaThreshold = 255,
                               const Ref<FlxRect>& boundsRect = {}, const Ref<FlxSprite>& boundsSprite = {});
  virtual void disableMouseDrag();
  virtual void setDragLock(bool allowHorizontal = true, bool allowVertical = true);
  // Lets the player throw the sprite: after it is released, it moves on with the mouse's speed times these factors.
  virtual void enableMouseThrow(double xFactor, double yFactor);
  virtual void disableMouseThrow() { throwable = false; }
  virtual void enableMouseSnap(double snapX, double snapY, bool onDrag = true, bool onRelease = false);
  virtual void disableMouseSnap();
  // The spring pulls the sprite to the mouse, either always or, with "onPressed", only while the sprite is pressed.
  virtual Ref<FlxMouseSpring> enableMouseSpring(bool onPressed = true, bool retainVelocity = false,
                                                double tension = 0.1, double friction = 0.95, double gravity = 0);
  virtual void disableMouseSpring();
  // Sets "acceleration" (gravity), "drag" (friction) and "maxVelocity".
  virtual void setGravity(double gravityX, double gravityY, double frictionX = 500, double frictionY = 500,
                          double maxVelocityX = 10000, double maxVelocityY = 10000);

  void update(double elapsed) override;
  void destroy() override;
  bool get_mouseOver();
  double get_mouseX();
  double get_mouseY();

  // Called by FlxMouseControl.
  HIDDEN bool hit();
  HIDDEN void mousePressed();
  HIDDEN void mouseReleased();

 private:
  void startDrag();
  void stopDrag();
  void dragToMouse();
  void snap();
  bool clickOnRelease_ = false, pixelPerfect_ = false, lockCenter_ = false, springOnPressed_ = true;
  bool acrossAllowed_ = true, downAllowed_ = true, snapOnDrag_ = false, snapOnRelease_ = false;
  int alphaThreshold_ = 255;
  double dragX_ = 0, dragY_ = 0, throwX_ = 1, throwY_ = 1, snapX_ = 0, snapY_ = 0;
  Ref<FlxRect> boundsRect_;
  Ref<FlxSprite> boundsSprite_;
};

}  // namespace flixel::addons::display
