/*
 * Shows a panel that slides in from the left, counts down to an automatic save and then displays
 * the outcome. It is display only: nothing here writes a chart. startAutoSave() brings the panel
 * in and starts a tween for the bar and text and a timer for the end, both of which depend on
 * update() being called. When the timer ends, the success text appears; cancel(), withdraw() and
 * fail() are the other ways out. All ways end in disappearAnimation(), at once or through the
 * delay in leaving_.
 */
#include "jivo/editors/charter/CharterAutoSaveUI.h"

#include "flixel/math/FlxRect.h"
#include "flixel/tweens/FlxEase.h"
#include "flixel/tweens/FlxTweenManager.h"
#include "flixel/tweens/misc/NumTween.h"
#include "flixel/tweens/misc/VarTween.h"
#include "flixel/util/Alive.h"
#include "flixel/util/FlxSpriteUtil.h"
#include "flixel/util/FlxTimer.h"
#include "flixel/util/FlxTimerManager.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/editors/ui/UIButton.h"
#include "jivo/editors/ui/UIUtil.h"

namespace jivo::editors::charter {

using backend::assets::Paths;
using flixel::FlxSprite;
using flixel::tweens::FlxEase;
using flixel::tweens::FlxTween;
using flixel::util::FlxSpriteUtil;
using flixel::util::FlxTimer;
using flixel::util::whileAlive;
using ui::UIUtil;

// Values of the panel's x. At -320, a panel of the least width, 300, lies completely to the left
// of x = 0.
static constexpr double kShown = 20, kHidden = -320;
static constexpr int kLeastWidth = 300;
// The values are also frame numbers in the icon sheet, so their order must match the picture.
enum Icon { kCounting, kSaved, kNotSaved };

static Ref<FlxSprite> bar(unsigned color) {
  auto sprite = make<FlxSprite>();
  // The last argument requests a bitmap of its own. Otherwise both bars, equal in size and color,
  // would share one cached bitmap, and drawing the second would repaint the first.
  sprite->makeGraphic(kLeastWidth - 20, 10, 0, true);
  FlxSpriteUtil::drawRoundRect(sprite, 0, 0, kLeastWidth - 20, 10, 4, 6, 0xFF727272);
  FlxSpriteUtil::drawRoundRect(sprite, 1, 1, kLeastWidth - 22, 8, 4, 6, static_cast<int>(color));
  sprite->antialiasing = false;
  return sprite;
}

void CharterAutoSaveUI::construct(double x, double y) {
  UISliceSprite::construct(x, y, kLeastWidth, 46, "editors/ui/inputbox");
  icon = make<FlxSprite>();
  icon->loadGraphic(Paths::image("editors/autosave-icons"), true, 10, 10);
  icon->animation->add("icon", {0, 1, 2}, 0);
  icon->animation->play("icon");
  autosavingText = make<ui::UIText>(0, 0, 0, "Autosaving in 10 seconds...", 12);
  progressBarBack = bar(0xFF0D0D0D);
  progressBar = bar(0xFFFFFFFF);
  cancelButton = make<ui::UIButton>(0, 0, "", Function(this, &CharterAutoSaveUI::cancel), 24, 14);
  cancelButton->frames = Paths::getFrames("editors/ui/grayscale-button");
  cancelButton->color = 0xFFAC3D3D;
  cancelButton->autoAlpha = false;
  cancelIcon = make<FlxSprite>(0, 0, Paths::image("editors/autosave-delete"));
  cancelIcon->color = 0xFFD60E0E;
  for (const Ref<FlxSprite>& part : std::initializer_list<Ref<FlxSprite>>{icon, autosavingText, progressBarBack,
                                                                          progressBar, cancelButton, cancelIcon})
    members.push(part);
  cancelButton->visible = cancelButton->selectable = false;
  alpha = 0;
}

// The tweens and timers are stopped before the base class is destroyed, since they would otherwise
// go on changing this object.
void CharterAutoSaveUI::destroy() {
  FlxTween::cancelTweensOf(this);
  if (__tween) std::exchange(__tween, nullptr)->cancel();
  for (Ref<FlxTimer>* timer : {&__timer, &leaving_})
    if (*timer) std::exchange(*timer, nullptr)->cancel();
  UISliceSprite::destroy();
}

void CharterAutoSaveUI::update(double elapsed) {
  UISliceSprite::update(elapsed);
  if (__timer && __timer->active) {
    // The tween runs before the timer, so in the last frame the countdown is updated first and the
    // saved state overwrites it. The temporary Ref keeps the object alive if a callback clears the
    // field.
    Ref(__tween)->manager->update(elapsed);
    Ref(__timer)->manager->update(elapsed);
  }
  const auto put = [&](const Ref<FlxSprite>& part, double x, double y, double shown = 1) {
    UIUtil::follow(part, this, x, y);
    part->alpha = alpha * shown;
  };
  put(cancelButton, bWidth - 34, 7, 0.7);
  put(cancelIcon, bWidth - 29.5, 9);
  cancelIcon->visible = cancelButton->visible;
  put(icon, 12, 9);
  put(autosavingText, 26, 8);
  put(progressBar, 10, bHeight - 20);
  put(progressBarBack, 10, bHeight - 20);
  // Shows the left part of the bar: with a width of 280 and progress 0.25, 70 pixels. The
  // rectangle is assigned anew because changing the old one in place would not update the
  // clipping.
  progressBar->clipRect = make<flixel::math::FlxRect>(0, 0, progressBar->width * progress, progressBar->height);
}

void CharterAutoSaveUI::show(int frame, unsigned colors) {
  icon->animation->frameIndex = frame;
  for (const Ref<FlxSprite>& part :
       std::initializer_list<Ref<FlxSprite>>{this, autosavingText, progressBar, progressBarBack})
    part->color = static_cast<int>(colors);
  cancelButton->visible = cancelButton->selectable = frame == kCounting;
}

void CharterAutoSaveUI::appearAnimation() {
  autosavingText->text = "Autosaving in seconds..."_s;
  progress = 0;
  bWidth = kLeastWidth;
  show(kCounting, 0xFFFFFFFF);
  x = kHidden;
  alpha = 0;
  FlxTween::cancelTweensOf(this);
  // A departure still pending from the previous message would hide the new countdown.
  if (leaving_) std::exchange(leaving_, nullptr)->cancel();
  cancelled = false;
  FlxTween::tween(this, {{"x", kShown}}, 0.4, {{"ease", Function(&FlxEase::circInOut)}});
  FlxTween::tween(this, {{"alpha", 1}}, 0.3, {{"ease", Function(&FlxEase::sineOut)}, {"startDelay", 0.1}});
  showedAnimation = true;
}

void CharterAutoSaveUI::disappearAnimation(bool slideOut) {
  // Jumps to the fully shown state, in case the panel was still arriving, and then drops the
  // arrival tweens, which would work against the fade.
  x = kShown;
  alpha = 1;
  FlxTween::cancelTweensOf(this);
  if (slideOut) FlxTween::tween(this, {{"x", kHidden}}, 0.4, {{"ease", Function(&FlxEase::circInOut)}});
  FlxTween::tween(this, {{"alpha", 0}}, 0.3, {{"ease", Function(&FlxEase::sineOut)}});
  showedAnimation = false;
}

void CharterAutoSaveUI::leaveLater(bool slideOut) {
  if (leaving_) leaving_->cancel();
  leaving_ = make<FlxTimer>();
  leaving_->start(1, whileAlive(this, [this, slideOut] { disappearAnimation(slideOut); }));
}

void CharterAutoSaveUI::startAutoSave(double time, const String& savedText) {
  appearAnimation();
  auto count = [this, time](double share) {
    progress = share;
    if (share >= 0.95) return;
    // Rounds up to whole seconds, but not above the starting value. With time = 10, share 0 gives
    // min(11, 10) = 10, and share 0.25 gives 7 + 1 = 8, with 7 % 4 = 3 dots.
    const int left = std::min(static_cast<int>(time - time * share) + 1, static_cast<int>(time + 0.5));
    const int dots = static_cast<int>(share * time * 3) % 4;
    autosavingText->text = "Autosaving in "_s + Value(left).toString() + " seconds"_s + String(std::string(dots, '.'));
  };
  auto saved = [this, savedText] {
    progress = 1;
    autosavingText->text = savedText;
    show(kSaved, 0xFFA3EC95);
    fit();
    leaveLater(false);
  };
  // Without a countdown, the saved state is shown before this method returns, and no new tween or
  // timer is created.
  if (time <= 0) return saved();
  // update() advances the tween and the timer through their own managers. So an open dialog, which pauses the automatic
  // save, pauses this countdown, too.
  const auto counting = make<flixel::tweens::misc::NumTween>(Record(), make<flixel::tweens::FlxTweenManager>());
  counting->tween(0, 1, time, whileAlive(this, count));
  __tween = counting->start();
  __timer = make<FlxTimer>(make<flixel::util::FlxTimerManager>());
  __timer->start(time, whileAlive(this, saved));
}

void CharterAutoSaveUI::cancel() {
  // The first check keeps the suffix from being appended twice; appearAnimation() clears the flag
  // for the next countdown.
  if (cancelled || !showedAnimation) return;
  cancelled = true;
  autosavingText->text = autosavingText->text + " (Canceled)!"_s;
  stop();
}

// Takes back a running countdown without any message and without setting "cancelled". Once the
// timer has ended or was stopped, this does nothing, so a displayed result stays for its full
// time.
void CharterAutoSaveUI::withdraw() {
  if (!__timer || !__timer->active) return;
  __timer->cancel();
  __tween->cancel();
  disappearAnimation(true);
}

void CharterAutoSaveUI::fail(const String& why) {
  autosavingText->text = "Not saved: "_s + why;
  stop();
  // Must follow stop(), which creates this timer with a delay of one second.
  leaving_->reset(6);  // seconds, so that the player can read why saving failed
  fit();
}

// The text starts 26 pixels from the left edge, so adding 40 leaves 14 on the right. A text 350
// wide gives a panel of 390.
void CharterAutoSaveUI::fit() { bWidth = std::max(kLeastWidth, static_cast<int>(autosavingText->width) + 40); }

void CharterAutoSaveUI::stop() {
  if (__timer) __timer->cancel();
  if (__tween) __tween->cancel();
  show(kNotSaved, 0xFFE67F7F);
  leaveLater(true);
}

}  // namespace jivo::editors::charter
