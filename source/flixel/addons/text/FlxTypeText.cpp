/*
 * Reveals or removes a text letter by letter. start() and erase() choose the mode and reset the
 * timer; update() then turns elapsed time into changes of length_, and show() rebuilds the visible
 * text from the prefix, the first length_ letters of finalText_ and the cursor. Once the length
 * reaches its end, update() calls onComplete() or onErased(). With autoErase, onComplete() starts
 * a waiting time, after which update() calls erase().
 */
#include "flixel/addons/text/FlxTypeText.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/addons/text/TypeSound.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/math/FlxRandom.h"

namespace flixel::addons::text {

void FlxTypeText::construct(double x, double y, int width, const String& text, int size, bool embeddedFont) {
  FlxText::construct(x, y, width, "", size, embeddedFont);
  finalText_ = text ? text : ""_s;
}

void FlxTypeText::destroy() {
  completeCallback = eraseCallback = nullptr;
  sounds = nullptr;
  FlxText::destroy();
}

void FlxTypeText::start(Null<double> delay, bool forceRestart, bool autoErase, const Array<int>& skipKeys,
                        const Function& callback) {
  if (delay) this->delay = *delay;
  if (skipKeys) this->skipKeys = skipKeys;
  if (callback) completeCallback = callback;
  this->autoErase = autoErase;
  // Without forceRestart, typing goes on from the letters already shown, for example after an
  // erase() that was interrupted.
  if (forceRestart) length_ = 0;
  typing_ = true;
  erasing_ = waiting_ = paused = false;
  timer_ = 0;
  show();
}

void FlxTypeText::erase(Null<double> delay, bool forceRestart, const Array<int>& skipKeys, const Function& callback) {
  if (delay) eraseDelay = *delay;
  if (skipKeys) this->skipKeys = skipKeys;
  if (callback) eraseCallback = callback;
  if (forceRestart) length_ = finalText_.length();
  erasing_ = true;
  typing_ = waiting_ = paused = false;
  timer_ = 0;
  show();
}

void FlxTypeText::resetText(const String& text) {
  finalText_ = text ? text : ""_s;
  length_ = 0;
  typing_ = erasing_ = waiting_ = false;
  show();
}

void FlxTypeText::skip() {
  if (!typing_ && !erasing_) return;
  // The mode stays set, so the next check at the end of update() still calls onComplete() or
  // onErased(), even while paused.
  length_ = typing_ ? finalText_.length() : 0;
  show();
}

void FlxTypeText::setTypingVariation(double amount, bool on) { variation_ = on ? std::clamp(amount, 0.0, 1.0) : 0; }

void FlxTypeText::onComplete() {
  typing_ = false;
  timer_ = 0;
  if (autoErase) {
    waiting_ = true;
    waitTimer_ = waitTime;
  }
  // Runs last, so that a callback that calls start(), erase() or resetText() has the final say
  // over the flags.
  if (completeCallback) completeCallback();
}

void FlxTypeText::onErased() {
  erasing_ = false;
  timer_ = 0;
  if (eraseCallback) eraseCallback();
}

bool FlxTypeText::skipPressed() { return FlxG::keys && FlxG::keys->anyJustPressed(skipKeys); }

void FlxTypeText::update(double elapsed) {
  FlxText::update(elapsed);
  if (skipPressed()) skip();
  if (waiting_ && !paused && (waitTimer_ -= elapsed) <= 0) erase();

  // Taken after skip(), so a jump by key plays no sound.
  int before = length_;
  if ((typing_ || erasing_) && !paused) {
    timer_ += elapsed;
    double step = std::max(typing_ ? delay : eraseDelay, 0.0);
    // Adds or removes one letter for each delay that has passed; all letters if the delay is 0.
    while ((typing_ ? length_ < finalText_.length() : length_ > 0) && timer_ >= step) {
      // Keeps the remainder: with a delay of 0.05, an elapsed time of 0.12 gives two letters and
      // leaves 0.02.
      timer_ -= step;
      // With a delay of 0.05 and a variation of 0.5, a letter costs between 0.0375 and 0.0625
      // seconds.
      if (variation_ > 0) timer_ -= step * FlxG::random->float_(-variation_, variation_) / 2;
      length_ += typing_ ? 1 : -1;
    }
  }
  // One cycle is twice cursorBlinkSpeed, half visible and half hidden; the lower limit avoids a
  // modulo by zero.
  if (showCursor) cursorTimer_ = std::fmod(cursorTimer_ + elapsed, std::max(cursorBlinkSpeed, 0.01) * 2);
  show();
  if (length_ != before) playSound();
  if (typing_ && length_ >= finalText_.length())
    onComplete();
  else if (erasing_ && length_ <= 0)
    onErased();
}

void FlxTypeText::show() {
  String shown = prefix + finalText_.substring(0, length_);
  if (showCursor && cursorTimer_ <= cursorBlinkSpeed) shown += cursorCharacter;
  text = shown;
}

void FlxTypeText::playSound() {
  if (useDefaultSound && !sounds) sounds = {make<sound::FlxSound>()->loadEmbedded(Value(make<TypeSound>()))};
  if (!sounds || sounds.isEmpty()) return;
  if (finishSounds)
    for (const Ref<sound::FlxSound>& sound : sounds)
      if (sound && sound->playing) return;
  if (Ref<sound::FlxSound> sound = sounds[FlxG::random->int_(0, sounds.length() - 1)]) sound->play(!finishSounds);
}

}  // namespace flixel::addons::text
