// Lets the player move a sprite with the keyboard, without any code in the sprite's update().
//
//   FlxControl::create(ship, FlxControlHandler::MOVEMENT_ACCELERATES, FlxControlHandler::STOPPING_DECELERATES);
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel::addons::plugin::control {

class FlxControlHandler : public Object {
 public:
  static constexpr int MOVEMENT_INSTANT = 0, MOVEMENT_ACCELERATES = 1;
  static constexpr int STOPPING_INSTANT = 0, STOPPING_DECELERATES = 1, STOPPING_NEVER = 2;
  static constexpr int ROTATION_INSTANT = 0, ROTATION_ACCELERATES = 1;
  static constexpr int ROTATION_STOPPING_INSTANT = 0, ROTATION_STOPPING_DECELERATES = 1, ROTATION_STOPPING_NEVER = 2;
  static constexpr int KEYMODE_PRESSED = 0, KEYMODE_JUST_DOWN = 1, KEYMODE_RELEASED = 2;

  void construct(const Ref<FlxSprite>& source = {}, int movementType = MOVEMENT_INSTANT,
                 int stoppingType = STOPPING_INSTANT, bool updateFacing = false, bool enableArrowKeys = true);

  bool enabled = true;
  bool isPressedUp = false, isPressedDown = false, isPressedLeft = false, isPressedRight = false;

  virtual void setStandardSpeed(double speed, bool acceleration = true);
  // With MOVEMENT_ACCELERATES, xSpeed and ySpeed are accelerations. The decelerations apply only with
  // STOPPING_DECELERATES.
  virtual void setMovementSpeed(double xSpeed, double ySpeed, double xSpeedMax, double ySpeedMax,
                                double xDeceleration = 0, double yDeceleration = 0);
  virtual void setGravity(double xForce, double yForce);
  virtual void flipGravity();
  // After this call, the left and right keys rotate the sprite instead of moving it; setThrust() sets the keys that
  // move the sprite.
  virtual void setRotationSpeed(double anticlockwise, double clockwise, double speedMax, double deceleration = 0);
  virtual void setRotationType(int rotationType, int stoppingType);
  virtual void setRotationLimits(double minimumAngle, double maximumAngle);
  virtual void setThrust(const String& thrustKey, double forwardSpeed, const String& reverseKey = nullptr,
                         double reverseSpeed = 0);
  virtual void setBounds(double x, double y, double width, double height);
  virtual void removeBounds() { bounds_ = nullptr; }
  // The callback is called without arguments, at most once every "fireRate" milliseconds.
  virtual void setFireButton(const String& key, int keymode, int fireRate, const Function& callback);
  // The sprite can jump while it touches "surface", and for "jumpFromFallTime" milliseconds after that (coyote time).
  virtual void setJumpButton(const String& key, int keymode, double height, int surface, int fireRate = 250,
                             int jumpFromFallTime = 0, const Function& callback = {});
  virtual void setCursorControl(bool allowUp = true, bool allowDown = true, bool allowLeft = true,
                                bool allowRight = true);
  virtual void setWASDControl(bool allowUp = true, bool allowDown = true, bool allowLeft = true,
                              bool allowRight = true);
  virtual void setCustomKeys(const String& up, const String& down, const String& left, const String& right);
  virtual void update(double elapsed);

 private:
  struct Button {
    int key = -1, mode = 0, rate = 0, last = -1000000;
    Function callback;
  };
  bool fired(Button& button);
  void steer();
  void turn(double elapsed);
  int keys_[4] = {-1, -1, -1, -1};  // key codes for up, down, left and right; -1: none
  Ref<FlxSprite> sprite_;
  int movement_ = 0, stopping_ = 0, rotation_ = 0, rotationStopping_ = 0;
  bool facing_ = false, rotating_ = false;
  double speedX_ = 0, speedY_ = 0, anticlockwiseSpeed_ = 0, clockwiseSpeed_ = 0, jump_ = 0, minAngle_ = -1e300,
         maxAngle_ = 1e300;
  double thrust_ = 0, reverse_ = 0;
  int thrustKey_ = -1, reverseKey_ = -1, surface_ = 0, fallTime_ = 0, lastGroundedAt_ = -1000000;
  Button fire_, jumpButton_;
  Ref<FlxRect> bounds_;
};

class FlxControl : public FlxBasic {
 public:
  static inline Ref<FlxControlHandler> player1, player2, player3, player4;
  static Ref<FlxControlHandler> create(const Ref<FlxSprite>& source, int movementType, int stoppingType, int player = 1,
                                       bool updateFacing = false, bool enableArrowKeys = true);
  static void remove(const Ref<FlxControlHandler>& handler);
  static void start(const Ref<FlxControlHandler>& handler = {}) { enable(handler, true); }  // null: all handlers
  static void stop(const Ref<FlxControlHandler>& handler = {}) { enable(handler, false); }
  static void clear();
  void update(double elapsed) override;

 private:
  static void enable(const Ref<FlxControlHandler>& handler, bool on);
  static inline std::vector<Ref<FlxControlHandler>> all_;
};

}  // namespace flixel::addons::plugin::control
