/*
 * Sets up the tweens of single values and writes their results. Each tween() stores the duration
 * and the end values, and returns the tween itself. After the delay, begin() reads start values
 * where they depend on the object, and apply() then turns scale into a value between start and
 * target and writes it. Each destroy() also drops what the tween refers to.
 */
#include "flixel/tweens/misc/AngleTween.h"
#include "flixel/tweens/misc/ColorTween.h"
#include "flixel/tweens/misc/NumTween.h"
#include "flixel/tweens/misc/ShakeTween.h"
#include "flixel/tweens/misc/VarTween.h"

#include "flixel/FlxG.h"
#include "flixel/FlxSprite.h"
#include "flixel/math/FlxRandom.h"
#include "flixel/util/FlxAxes.h"
#include "flixel/util/FlxColor.h"
#include "runtime/Reflect.h"

namespace flixel::tweens::misc {

using util::FlxAxes;
using util::FlxColor;

Ref<VarTween> VarTween::tween(const Value& object, const Record& properties, double duration) {
  if (object.isNull()) throwError("Cannot tween members of null");
  if (!properties) throwError("Cannot tween null members");
  this->duration = duration;
  object_ = object;
  for (const String& path : properties.fields()) {
    Value owner = object;
    Array<String> names = path.split("."_s);
    // Follows all names but the last. For "scale.x", owner becomes the object's scale and name
    // becomes "x"; for "y", the loop does not run and owner stays the object itself.
    for (int i = 0; i + 1 < names.length(); ++i) owner = Reflect::getProperty(owner, names[i]);
    String name = names.last().interned();
    if (!Reflect::getProperty(owner, name).isNumber()) throwValue("Cannot tween \"" + path + "\": it is no number");
    // The start stays 0 until begin() reads it. The target is looked up by the whole path, which
    // is the key in the record.
    members_.push_back({path, owner, name, 0, properties.get<double>(path)});
  }
  return this;
}

void VarTween::begin() {
  for (Member& member : members_) member.start = Reflect::getProperty(member.owner, member.name).toFloat();
}

void VarTween::apply() {
  for (size_t i = 0; i < members_.size(); ++i) {  // by index: a setter may cancel this tween, which clears the list
    const Member& member = members_[i];
    // The last value must be exactly the target: the formula may return a slightly different value (rounding error).
    double value = scale == 1 ? member.target : member.start + scale * (member.target - member.start);
    // Passes copies, because the setter may clear members_ while it runs, and references into the
    // list would then dangle.
    Reflect::setProperty(Value(member.owner), String(member.name), value);
  }
}

// A member can be named from the tweened object by its whole path, or from its direct owner by its
// last name. For "scale.x" of a sprite, both the sprite with "scale.x" and its scale with "x"
// match, but the sprite with "x" does not.
bool VarTween::isTweenOf(const Value& object, const String& field) {
  if (!field && object == object_) return true;
  for (const Member& member : members_) {
    if (object == object_ && member.path == field) return true;
    if (object == member.owner && (!field || member.name == field)) return true;
  }
  return false;
}

void VarTween::destroy() {
  FlxTween::destroy();
  members_.clear();
  object_ = {};
}

void VarTween::trace(Tracer& tracer) {
  tracer(object_);
  for (const Member& member : members_) tracer(member.owner);
}

Ref<NumTween> NumTween::tween(double fromValue, double toValue, double duration, const Function& tweenFunction) {
  this->duration = duration;
  value = from_ = fromValue;
  to_ = toValue;
  function_ = tweenFunction;
  return this;
}

void NumTween::apply() {
  // Uses to_ itself at the end, so that the function receives the exact target without a rounding
  // error.
  value = scale == 1 ? to_ : from_ + scale * (to_ - from_);
  if (function_) function_(value);
}

void NumTween::destroy() {
  FlxTween::destroy();
  function_ = nullptr;
}

bool SpriteTween::isTweenOf(const Value& object, const String& field) {
  return sprite && !field && object == Value(sprite);
}

Value SpriteTween::target() const { return Value(sprite); }

void SpriteTween::destroy() {
  FlxTween::destroy();
  sprite = nullptr;
}

Ref<AngleTween> AngleTween::tween(double fromAngle, double toAngle, double duration, const Ref<FlxSprite>& sprite) {
  this->duration = duration;
  angle = from_ = fromAngle;
  to_ = toAngle;
  this->sprite = sprite;
  return this;
}

void AngleTween::apply() {
  angle = from_ + scale * (to_ - from_);
  if (sprite) sprite->angle = angle;
}

Ref<ColorTween> ColorTween::tween(double duration, int fromColor, int toColor, const Ref<FlxSprite>& sprite) {
  this->duration = duration;
  color = from_ = fromColor;
  to_ = toColor;
  this->sprite = sprite;
  return this;
}

void ColorTween::apply() {
  color = FlxColor::interpolate(from_, to_, scale);
  if (!sprite) return;
  sprite->color = color;
  sprite->alpha = FlxColor(color).alphaFloat();
}

Ref<ShakeTween> ShakeTween::tween(const Ref<FlxSprite>& sprite, double intensity, double duration, int axes) {
  this->duration = duration;
  this->sprite = sprite;
  intensity_ = intensity;
  axes_ = axes;
  return this;
}

void ShakeTween::begin() {
  offsetX_ = sprite->offset->x;
  offsetY_ = sprite->offset->y;
  // Tells destroy() that there is a recorded offset to put back; before begin(), offsetX_ and
  // offsetY_ mean nothing.
  shaken_ = true;
}

void ShakeTween::apply() {
  auto shift = [&](int axis, double size) {
    // Gives 0 at the end, so that the last step restores the offset, and for axes that are not in
    // axes_. With intensity 0.05 and a width of 200, the shift lies between -10 and 10.
    return finished || !(axes_ & axis) ? 0.0 : FlxG::random->float_(-intensity_ * size, intensity_ * size);
  };
  // Adds to the recorded offset, not to the current one, or the shifts would pile up and the image
  // would drift.
  sprite->offset->set(offsetX_ + shift(FlxAxes::X, sprite->width), offsetY_ + shift(FlxAxes::Y, sprite->height));
}

void ShakeTween::destroy() {
  // Restores the offset even if the tween is cancelled early. Destroyed sprites have no offset any more.
  if (shaken_ && sprite && sprite->offset) sprite->offset->set(offsetX_, offsetY_);
  shaken_ = false;
  // Comes last, because it drops the sprite that is needed to restore the offset.
  SpriteTween::destroy();
}

}  // namespace flixel::tweens::misc
