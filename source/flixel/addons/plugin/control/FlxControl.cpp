/*
 * Turns the state of the keyboard into velocity, rotation, jumps and shots of a sprite. The
 * setters of a handler only store settings or write limits and drag to the sprite; its update()
 * reads the keys, then steers or turns, applies thrust, handles the jump and fire buttons and
 * finally enforces the bounds. FlxControl owns the static list of handlers, registers itself as a
 * plugin in create() and updates the list in every frame.
 */
#include "flixel/addons/plugin/control/FlxControl.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/input/keyboard/FlxKeyboard.h"

namespace flixel::addons::plugin::control {

using input::keyboard::FlxKey;
using util::FlxDirectionFlags;

enum { Up, Down, Left, Right };

void FlxControlHandler::construct(const Ref<FlxSprite>& source, int movementType, int stoppingType, bool updateFacing,
                                  bool enableArrowKeys) {
  sprite_ = source;
  movement_ = movementType;
  stopping_ = stoppingType;
  facing_ = updateFacing;
  if (enableArrowKeys) setCursorControl();
}

void FlxControlHandler::setStandardSpeed(double speed, bool acceleration) {
  movement_ = acceleration ? MOVEMENT_ACCELERATES : MOVEMENT_INSTANT;
  // When accelerating, speed is the limit and the push is twice that: 200 gives 400 per second, so
  // full speed is reached after half a second, and the same value as drag stops the sprite equally
  // fast. Without acceleration the push is the velocity itself.
  const double push = acceleration ? speed * 2 : speed;
  setMovementSpeed(push, push, speed, speed, acceleration ? speed * 2 : 0, acceleration ? speed * 2 : 0);
}

void FlxControlHandler::setMovementSpeed(double xSpeed, double ySpeed, double xSpeedMax, double ySpeedMax,
                                         double xDeceleration, double yDeceleration) {
  speedX_ = xSpeed;
  speedY_ = ySpeed;
  sprite_->maxVelocity->set(xSpeedMax, ySpeedMax);
  if (stopping_ == STOPPING_DECELERATES) sprite_->drag->set(xDeceleration, yDeceleration);
}

void FlxControlHandler::setGravity(double xForce, double yForce) { sprite_->acceleration->set(xForce, yForce); }

void FlxControlHandler::flipGravity() { sprite_->acceleration->negate(); }

// Call setRotationType() before this, because the drag is written only if the stopping type is
// already ROTATION_STOPPING_DECELERATES. The signs of the two speeds don't matter: anticlockwise
// is made negative and clockwise positive.
void FlxControlHandler::setRotationSpeed(double anticlockwise, double clockwise, double speedMax, double deceleration) {
  rotating_ = true;
  anticlockwiseSpeed_ = -std::fabs(anticlockwise);
  clockwiseSpeed_ = std::fabs(clockwise);
  sprite_->maxAngular = speedMax;
  if (rotationStopping_ == ROTATION_STOPPING_DECELERATES) sprite_->angularDrag = deceleration;
}

void FlxControlHandler::setRotationType(int rotationType, int stoppingType) {
  rotation_ = rotationType;
  rotationStopping_ = stoppingType;
}

// The minimum must not exceed the maximum, since turn() passes both to std::clamp.
void FlxControlHandler::setRotationLimits(double minimumAngle, double maximumAngle) {
  minAngle_ = minimumAngle;
  maxAngle_ = maximumAngle;
}

void FlxControlHandler::setThrust(const String& thrustKey, double forwardSpeed, const String& reverseKey,
                                  double reverseSpeed) {
  thrustKey_ = FlxKey::fromString(thrustKey);
  reverseKey_ = reverseKey ? FlxKey::fromString(reverseKey) : FlxKey::NONE;
  thrust_ = forwardSpeed;
  reverse_ = reverseSpeed;
}

void FlxControlHandler::setBounds(double x, double y, double width, double height) {
  bounds_ = make<FlxRect>(x, y, width, height);
}

void FlxControlHandler::setFireButton(const String& key, int keymode, int fireRate, const Function& callback) {
  // The last shot is set far in the past, so that the first press isn't held back by the fire rate
  // even when the game has just started.
  fire_ = {FlxKey::fromString(key), keymode, fireRate, -1000000, callback};
}

void FlxControlHandler::setJumpButton(const String& key, int keymode, double height, int surface, int fireRate,
                                      int jumpFromFallTime, const Function& callback) {
  jumpButton_ = {FlxKey::fromString(key), keymode, fireRate, -1000000, callback};
  jump_ = height;
  surface_ = surface;
  fallTime_ = jumpFromFallTime;
}

// Replaces all four keys. Arrow keys and WASD therefore can't be combined by calling both setters;
// the later call wins.
void FlxControlHandler::setCustomKeys(const String& up, const String& down, const String& left, const String& right) {
  const String names[] = {up, down, left, right};
  for (int i = 0; i < 4; ++i) keys_[i] = names[i].isEmpty() ? FlxKey::NONE : FlxKey::fromString(names[i]);
}

void FlxControlHandler::setCursorControl(bool up, bool down, bool left, bool right) {
  setCustomKeys(up ? "UP" : "", down ? "DOWN" : "", left ? "LEFT" : "", right ? "RIGHT" : "");
}

void FlxControlHandler::setWASDControl(bool up, bool down, bool left, bool right) {
  setCustomKeys(up ? "W" : "", down ? "S" : "", left ? "A" : "", right ? "D" : "");
}

static bool isDown(int key, int state = input::FlxInputState::PRESSED) {
  return key >= 0 && FlxG::keys->checkStatus(key, state);
}

// Has a side effect: success restarts the waiting time of the button. A refused press leaves it
// unchanged, so holding the key with rate 250 fires again as soon as 250 ms have passed.
bool FlxControlHandler::fired(Button& button) {
  static constexpr int states[] = {input::FlxInputState::PRESSED, input::FlxInputState::JUST_PRESSED,
                                   input::FlxInputState::JUST_RELEASED};
  const int now = FlxG::game->ticks;
  if (!isDown(button.key, states[std::clamp(button.mode, 0, 2)]) || now - button.last < button.rate) return false;
  button.last = now;
  return true;
}

void FlxControlHandler::steer() {
  // Opposite keys cancel out to 0, which counts as no key pressed.
  const int across = isPressedRight - isPressedLeft, along = isPressedDown - isPressedUp;
  // With STOPPING_DECELERATES nothing is done here when no key is pressed; the drag from
  // setMovementSpeed() slows the sprite down.
  auto drive = [this](auto& speed, int way, double push) {
    if (way != 0)
      speed = movement_ == MOVEMENT_INSTANT ? way * push : speed + way * push * FlxG::elapsed;
    else if (stopping_ == STOPPING_INSTANT)
      speed = 0;
  };
  // An axis without keys is left alone. Otherwise STOPPING_INSTANT would set the vertical speed to
  // 0 in every frame and cancel gravity in a game that only uses left and right.
  if (keys_[Left] >= 0 || keys_[Right] >= 0) drive(sprite_->velocity->x, across, speedX_);
  if (keys_[Up] >= 0 || keys_[Down] >= 0) drive(sprite_->velocity->y, along, speedY_);
  if (!facing_ || (!across && !along)) return;
  // Horizontal movement wins on diagonals, and without a pressed key the sprite keeps its last
  // direction.
  sprite_->facing = across > 0   ? FlxDirectionFlags::RIGHT
                    : across < 0 ? FlxDirectionFlags::LEFT
                    : along > 0  ? FlxDirectionFlags::DOWN
                                 : FlxDirectionFlags::UP;
}

void FlxControlHandler::turn(double elapsed) {
  // With both keys pressed the two speeds are added, so equal ones cancel out.
  const double push = (isPressedLeft ? anticlockwiseSpeed_ : 0) + (isPressedRight ? clockwiseSpeed_ : 0);
  if (push != 0)
    sprite_->angularVelocity = rotation_ == ROTATION_INSTANT ? push : sprite_->angularVelocity + push * elapsed;
  else if (rotationStopping_ == ROTATION_STOPPING_INSTANT)
    sprite_->angularVelocity = 0;
  sprite_->angle = std::clamp<double>(sprite_->angle, minAngle_, maxAngle_);
}

void FlxControlHandler::update(double elapsed) {
  // A destroyed sprite has no velocity, so its handler does nothing.
  if (!enabled || !sprite_ || !sprite_->velocity || !FlxG::keys) return;
  isPressedUp = isDown(keys_[Up]);
  isPressedDown = isDown(keys_[Down]);
  isPressedLeft = isDown(keys_[Left]);
  isPressedRight = isDown(keys_[Right]);
  rotating_ ? turn(elapsed) : steer();
  // Thrust replaces the velocity instead of adding to it, so it must come after steer(). The
  // forward key wins if both are pressed. Angle 0 points right and 90 points down: a thrust of 100
  // at 90 degrees gives about (0, 100).
  if (const double way = isDown(thrustKey_) ? thrust_ : isDown(reverseKey_) ? -reverse_ : 0; way != 0) {
    const double radians = sprite_->angle * M_PI / 180;
    sprite_->velocity->set(std::cos(radians) * way, std::sin(radians) * way);
  } else if (thrustKey_ >= 0 && stopping_ == STOPPING_INSTANT) {
    sprite_->velocity->set();
  }

  if (sprite_->isTouching(surface_)) lastGroundedAt_ = FlxG::game->ticks;
  // fired() must come last, or a press in the air would use up the waiting time and delay the next
  // real jump. With a fall time of 100, a sprite that last touched the surface at tick 5000 can
  // jump until tick 5100.
  if (jumpButton_.key >= 0 && FlxG::game->ticks - lastGroundedAt_ <= fallTime_ && fired(jumpButton_)) {
    lastGroundedAt_ = -1000000;  // or the player could jump again in the air, until fallTime_ has passed
    // Jumps against gravity: y grows downwards, so the speed is negative unless gravity pulls up,
    // as after flipGravity().
    sprite_->velocity->y = sprite_->acceleration->y < 0 ? jump_ : -jump_;
    if (jumpButton_.callback) jumpButton_.callback();
  }
  if (fire_.key >= 0 && fired(fire_) && fire_.callback) fire_.callback();
  // The callbacks above may have destroyed the sprite or removed the bounds.
  if (!bounds_ || !sprite_->velocity) return;
  // The left edge is applied last, so a sprite wider than the bounds stays aligned to it. With x
  // 10, width 100 and a sprite 20 wide, x stays within 10 to 90.
  sprite_->x = std::max<double>(bounds_->x, std::min<double>(sprite_->x, bounds_->get_right() - sprite_->width));
  sprite_->y = std::max<double>(bounds_->y, std::min<double>(sprite_->y, bounds_->get_bottom() - sprite_->height));
}

Ref<FlxControlHandler> FlxControl::create(const Ref<FlxSprite>& source, int movementType, int stoppingType, int player,
                                          bool updateFacing, bool enableArrowKeys) {
  if (!FlxG::plugins->get(classOf<FlxControl>())) FlxG::plugins->add(make<FlxControl>());
  auto handler = make<FlxControlHandler>(source, movementType, stoppingType, updateFacing, enableArrowKeys);
  Ref<FlxControlHandler>* players[] = {&player1, &player2, &player3, &player4};
  // Any other player number is allowed; such a handler is just reachable only through the returned
  // reference.
  if (player >= 1 && player <= 4) *players[player - 1] = handler;
  all_.push_back(handler);
  return handler;
}

void FlxControl::remove(const Ref<FlxControlHandler>& handler) { std::erase(all_, handler); }

void FlxControl::clear() {
  all_.clear();
  player1 = player2 = player3 = player4 = nullptr;
}

void FlxControl::enable(const Ref<FlxControlHandler>& handler, bool on) {
  for (const Ref<FlxControlHandler>& one : all_)
    if (!handler || one == handler) one->enabled = on;
}

void FlxControl::update(double elapsed) {
  // Loops over a copy, because a jump or fire callback may create or remove handlers and so change
  // the list. A handler removed during the loop can still be updated once.
  for (const Ref<FlxControlHandler>& handler : std::vector<Ref<FlxControlHandler>>(all_)) handler->update(elapsed);
}

}  // namespace flixel::addons::plugin::control
