/*
 * Runs a button made of an icon and a label that reacts to hovering and clicks. The jump and swell
 * tweens of pressAnimation only change offsets, and update combines these with the hover size and
 * the shake each frame. The spin is the exception, since it turns the icon directly.
 */
#include "jivo/editors/charter/CharterStrumlineButton.h"

#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/math/FlxRandom.h"
#include "flixel/tweens/FlxEase.h"
#include "flixel/tweens/misc/VarTween.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/FlxInterpolateColor.h"
#include "jivo/editors/charter/Grid.h"
#include "jivo/editors/ui/UIState.h"
#include "jivo/editors/ui/UIUtil.h"

namespace jivo::editors::charter {

using flixel::FlxG;
using flixel::math::FlxPoint;
using flixel::tweens::FlxEase;
using flixel::tweens::FlxTween;
using ui::UIState;
using ui::UIUtil;

void CharterStrumlineButton::construct(const String& image, const String& label) {
  UISprite::construct();
  scrollFactor->set(1, 0);
  alpha = 0;
  buttonScale = FlxPoint::get();
  buttonScaleOffset = FlxPoint::get();

  button = make<UISprite>();
  button->loadGraphic(backend::assets::Paths::image(image), true, 71, 71);
  // Gives every 71 by 71 frame of the image its own animation, named by its index, so an icon is
  // chosen by playing "0", "1" and so on.
  for (int i = 0; i < button->numFrames; ++i) button->animation->add(Value(i).toString(), {i});
  button->animation->play("0", true);
  button->scale->set(0.85, 0.85);
  button->updateHitbox();
  button->antialiasing = true;
  button->cursor = "button"_s;
  members.push(button);

  text = make<ui::UIText>(0, 0, kLineWidth, label);
  text->alignment = "center"_s;
  members.push(text);
  textTweenColor = make<backend::utils::FlxInterpolateColor>(-1);
}

void CharterStrumlineButton::destroy() {
  // The tweens write to this object, the icon and the scale offset, so they are stopped before
  // these are destroyed or the points go back to their pool. cancelChain also stops the return
  // tween that waits behind the first.
  for (Ref<FlxTween>* tween : {&jumpTween, &scaleTween, &angleTween})
    if (*tween) std::exchange(*tween, nullptr)->cancelChain();
  UISprite::destroy();
  for (Ref<flixel::FlxBasePoint>* point : {&buttonScale, &buttonScaleOffset})
    if (*point) std::exchange(*point, nullptr)->put();
}

void CharterStrumlineButton::update(double elapsed) {
  UIUtil::follow(button, this, (kLineWidth - button->width) / 2, buttonYOffset + 20);
  UIUtil::follow(text, this, 0, 84);
  shakeTimer -= elapsed;
  // Both parts were placed anew just above, so the random shifts of successive frames don't add
  // up.
  if (shakeTimer > 0)
    for (const Ref<flixel::FlxSprite>& part : {Ref<flixel::FlxSprite>(button), Ref<flixel::FlxSprite>(text)}) {
      part->x += FlxG::random->float_(-3, 3);
      part->y += FlxG::random->float_(-3, 3);
    }
  UISprite::update(elapsed);

  UIState::updateSpriteRect(button);
  const Ref<UIState> screen = UIState::state;
  // While a context menu is open, the button neither grows nor takes clicks.
  const bool over =
      screen && !UIUtil::contextMenuOpened(screen->curContextMenu) && screen->isOverlapping(button, button->__rect);
  const double size = over ? 0.95 : 0.85;
  buttonScale->set(size, size);
  if (over && FlxG::mouse->justPressed && onClick) {
    onClick();
    // The flag is read after the callback, so onClick can still switch the animation on or off for
    // this press.
    if (animationOnClick) pressAnimation();
  }
  const auto& now = button->scale.peek();
  // The scale closes a sixth of the gap to the hover size, then the offset is added. As this
  // happens every frame, a lasting offset of 0.015 would settle 0.09 above the target, six times
  // its own value.
  button->scale->set(now.x + (buttonScale->x - now.x) / 6 + buttonScaleOffset->x,
                     now.y + (buttonScale->y - now.y) / 6 + buttonScaleOffset->y);
  textTweenColor->fpsLerpTo(-1, textColorLerp * 0.05);
  text->color = textTweenColor->color;
}

void CharterStrumlineButton::pressAnimation(bool strong) {
  shakeTimer = 0.14;
  // Moves to one state in 0.12 seconds and back in 0.2 to 0.4 seconds. The previous chain is
  // cancelled first, so two chains never write the same property.
  const auto bounce = [](Ref<FlxTween>& tween, const Value& object, const Record& there, const Record& back) {
    if (tween) tween->cancelChain();
    tween = FlxTween::tween(object, there, 0.12, {{"ease", Function(&FlxEase::circOut)}})
                ->then(FlxTween::tween(object, back, 0.1 + FlxG::random->float_(0.1, 0.3),
                                       {{"ease", Function(&FlxEase::circIn)}}));
  };
  // A cancelled jump leaves the offset wherever it was, so the new one starts again from rest.
  buttonYOffset = 0;
  // Gives a height of 8 to 12 pixels, or 16 to 20 for a strong press. It is negated below, because
  // y grows downwards.
  const double height = (strong ? 18 : 10) + FlxG::random->float_(-2, 2);
  bounce(jumpTween, this, {{"buttonYOffset", -height}}, {{"buttonYOffset", 0}});
  buttonScaleOffset->set(0, 0);
  const double swell = strong ? 3 : 1;
  bounce(scaleTween, buttonScaleOffset, {{"x", 0.015 * swell}, {"y", 0.02 * swell}}, {{"x", 0}, {"y", 0}});
  if (!strong) return;
  if (angleTween) angleTween->cancel();
  // Starting from 0 makes each spin a full turn, even if it interrupts another.
  button->angle = 0;
  angleTween = FlxTween::tween(button, {{"angle", 360}}, 0.5, {{"ease", Function(&FlxEase::circInOut)}});
}

}  // namespace jivo::editors::charter
