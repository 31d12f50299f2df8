/*
 * Plays a list of sprite frame numbers over time. update() turns elapsed time into steps of
 * curFrame, whose setter looks up the frame number and tells the controller, provided that this is
 * its current animation. The flags finished and paused both halt update(), and play() clears or
 * recomputes them.
 */
#include "flixel/animation/FlxAnimation.h"

#include "flixel/FlxSprite.h"
#include "runtime/Std.h"

namespace flixel::animation {

Ref<FlxAnimationController> FlxBaseAnimation::get_parent() { return parent_; }

int FlxBaseAnimation::set_curIndex(int value) {
  curIndex.value = value;
  if (parent_ && parent_->_curAnim.get() == this) parent_->frameIndex = value;
  return value;
}

Ref<FlxBaseAnimation> FlxBaseAnimation::clone(FlxAnimationController* newParent) {
  return make<FlxBaseAnimation>(newParent, name);
}

void FlxAnimation::construct(FlxAnimationController* parent, const String& name, const Array<int>& frames,
                             double frameRate, bool looped, bool flipX, bool flipY) {
  FlxBaseAnimation::construct(parent, name);
  this->frames = frames;
  this->frameRate = frameRate;
  this->looped = looped;
  this->flipX = flipX;
  this->flipY = flipY;
}

void FlxAnimation::play(bool force, bool backwards, int frame) {
  // Without "force", a running animation that already plays in this direction keeps its frame and
  // is just resumed.
  if (!force && !finished && reversed == backwards) {
    paused = false;
    return;
  }
  reversed = backwards;
  paused = false;
  timer_ = 0;
  const int last = numFrames - 1;
  finished = frameRate <= 0 || last < 0;
  if (frame < 0) frame = Std::random(std::max(last, 0) + 1);
  // Backwards, "frame" counts from the end: with 4 frames, frame 1 starts at position 2.
  curFrame = backwards ? last - std::min(frame, last) : std::min(frame, last);
}

void FlxAnimation::stop() { finished = paused = true; }

void FlxAnimation::reset() {
  stop();
  curFrame = reversed ? numFrames - 1 : 0;
}

void FlxAnimation::finish() {
  stop();
  curFrame = reversed ? 0 : numFrames - 1;
}

void FlxAnimation::reverse() {
  reversed = !reversed;
  if (finished) play(false, reversed);
}

void FlxAnimation::end() {
  // Set before the controller is told, so that a callback which calls play() can start the
  // animation again.
  finished = true;
  if (parent_) parent_->ended(this);
}

void FlxAnimation::update(double elapsed) {
  if (finished || paused || frameRate <= 0 || numFrames == 0) return;
  timer_ += elapsed * timeScale;
  Ref<FlxAnimation> held(this);  // keeps this animation alive: callbacks may remove it
  // Advances by one frame for each frame's duration that has passed; the last frame is shown for its full duration,
  // too. Plays at most two loops per update: after a longer pause the exact frame doesn't matter.
  for (int steps = 2 * numFrames; steps >= 0 && !finished && !paused && parent_; --steps) {
    FlxSprite* sprite = parent_->owner;
    double time = sprite && sprite->frame && sprite->frame->duration > 0 ? sprite->frame->duration : get_delay();
    // With a delay of 0.1 and 0.25 on the timer, two steps are made and 0.05 is kept for the next
    // update.
    if (timer_ <= time) return;
    timer_ -= time;
    // With 5 frames and a loopPoint of 2, positions 0 to 4 are played once and then 2 to 4 repeat.
    const int last = numFrames - 1, first = looped ? std::clamp(loopPoint, 0, last) : 0;
    const int next = curFrame + (reversed ? -1 : 1);
    if (reversed ? next >= first : next <= last)
      curFrame = next;
    else if (looped)
      curFrame = reversed ? last : first;
    else
      end();
  }
  timer_ = 0;
}

void FlxAnimation::destroy() {
  frames = nullptr;
  stop();
  FlxBaseAnimation::destroy();
}

Ref<FlxBaseAnimation> FlxAnimation::clone(FlxAnimationController* newParent) {
  // The frame list is copied, so that changing one animation's list leaves the other's alone.
  Ref<FlxAnimation> copy =
      make<FlxAnimation>(newParent, name, frames ? frames.copy() : nullptr, frameRate, looped, flipX, flipY);
  copy->loopPoint = loopPoint;
  copy->timeScale = timeScale;
  return copy;
}

// Writes the stored values directly, which bypasses the setter of curIndex; changed() reports both
// at once. For frames {4, 5, 6}, a value of 9 is clamped to position 2 and gives index 6.
int FlxAnimation::set_curFrame(int value) {
  const int last = numFrames - 1;
  if (last < 0) return curFrame.value = 0;
  curFrame.value = std::clamp(value, 0, last);
  curIndex.value = frames[curFrame.value];
  if (parent_ && parent_->_curAnim.get() == this) parent_->changed(this);
  return curFrame;
}

String FlxAnimation::toString() {
  return "(name: "_s + name + " | frameRate: "_s + Value(frameRate).toString() + " | looped: "_s +
         Value(looped).toString() + " | frames: "_s + Value(frames).toString() + ")"_s;
}

}  // namespace flixel::animation
