/*
 * Fades a centred text in and out while counting its age, then switches to the next state once,
 * either when the duration is over or on a key or click.
 */
#include "flixel/system/FlxSplash.h"

#include <cmath>
#include <numbers>

#include "flixel/FlxG.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/text/FlxText.h"

namespace flixel::system {

void FlxSplash::create() {
  FlxState::create();
  bgColor = 0xff000000;
  name_ = make<text::FlxText>(0, 0, 0, "flixel"_s, 32);
  name_->screenCenter();
  name_->alpha = 0;
  add(name_);
}

void FlxSplash::update(double elapsed) {
  FlxState::update(elapsed);
  age_ += elapsed;
  // Half a sine wave: alpha is 0 at the start, 1 at half the duration and 0 at the end. The lower
  // limit of 1e-3 avoids dividing by a zero duration.
  if (name_ && name_->textField)
    name_->alpha = std::sin(std::min(age_ / std::max(duration, 1e-3), 1.0) * std::numbers::pi);
  const bool skipped = (FlxG::keys && FlxG::keys->justPressed->ANY) || (FlxG::mouse && FlxG::mouse->justPressed);
  // finished_ keeps later frames from switching again.
  if (!finished_ && (skipped || age_ >= duration)) {
    finished_ = true;
    onComplete();
  }
}

void FlxSplash::onComplete() {
  if (auto* type = objectAs<Class>(nextState.object()))
    FlxG::switchState(type->create(nullptr, 0).to<Ref<FlxState>>());
  else if (auto makes = nextState.to<Function>())
    FlxG::switchState(makes().to<Ref<FlxState>>());
  else
    FlxG::switchState(nextState.to<Ref<FlxState>>());
}

}  // namespace flixel::system
