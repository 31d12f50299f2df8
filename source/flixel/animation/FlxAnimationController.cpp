#include "flixel/animation/FlxAnimationController.h"

#include "flixel/FlxG.h"
#include "flixel/FlxSprite.h"
#include "flixel/animation/FlxPrerotatedAnimation.h"
#include "runtime/Std.h"

namespace flixel::animation {

using graphics::frames::FlxFrame;

void FlxAnimationController::finalize() noexcept {
  // Scripts may still hold the animations, so clear their pointers to this controller.
  if (_animations)
    for (auto [name, animation] : _animations)
      if (animation) animation->FlxBaseAnimation::destroy();
  _animations = nullptr;
  if (_prerotated) _prerotated->FlxBaseAnimation::destroy();
  _prerotated = nullptr;
}

void FlxAnimationController::update(double elapsed) {
  if (Ref<FlxAnimation> current = _curAnim)
    current->update(elapsed * timeScale);
  else if (_prerotated && owner)
    _prerotated->angle = owner->angle;
}

void FlxAnimationController::add(const String& name, const Array<int>& frames, double frameRate, bool looped,
                                 bool flipX, bool flipY) {
  Array<int> there = validFrames(frames);
  if (!name || there.isEmpty()) return;
  own(make<FlxAnimation>(this, name, there, frameRate, looped, flipX, flipY));
}

void FlxAnimationController::own(const Ref<FlxAnimation>& animation) {
  const Ref<FlxAnimation> old = getByName(animation->name);
  const bool isCurrent = old && _curAnim.get() == old.get();
  const bool hasEnded = old && old->finished && old->frameRate > 0, paused = old && old->paused;
  drop(old);
  animation->belongTo(this);
  _animations.set(animation->name, animation);
  if (!isCurrent) return;
  _curAnim = animation;
  if (hasEnded) return;
  animation->play(true, old->reversed);
  animation->paused = paused;
}

void FlxAnimationController::append(const String& name, const Array<int>& frames) {
  Ref<FlxAnimation> animation = getByName(name);
  if (animation) animation->frames = animation->frames.concat(validFrames(frames));
}

Array<int> FlxAnimationController::validFrames(const Array<int>& frames) {
  Array<int> there = Array<int>::make();
  if (frames)
    for (int frame : frames)
      if (frame >= 0 && frame < numFrames) there.push(frame);
  return there;
}

void FlxAnimationController::remove(const String& name) {
  const Ref<FlxAnimation> animation = getByName(name);
  if (!animation) return;
  _animations.remove(name);
  drop(animation);
}

void FlxAnimationController::drop(const Ref<FlxAnimation>& animation) {
  if (!animation) return;
  if (_curAnim.get() == animation.get()) _curAnim = nullptr;
  animation->destroy();
}

namespace {

// Returns the number between the end of the prefix and the start of the postfix; 0 if there is none.
int numberIn(std::string_view name, size_t prefix, size_t postfix) {
  return name.size() >= prefix + postfix ? Std::readInt(name.substr(prefix, name.size() - prefix - postfix)).value_or(0)
                                         : 0;
}

// Tells mod authors why a sprite doesn't move: an animation without frames isn't created.
void reportMissing(const FlxSprite* sprite, const String& animation, const String& prefix) {
  const auto frames = sprite ? sprite->frames.value : nullptr;
  if (!frames || !frames->parent || !frames->parent->key || !prefix) return;
  const String& sheet = frames->parent->key;
  for (const Ref<FlxFrame>& frame : frames->frames)
    if (frame && frame->name)
      return FlxG::log->warn("No frame of "_s + sheet + " begins with \""_s + prefix + "\" (animation \""_s +
                             animation + "\")"_s);
  FlxG::log->warn(sheet + " is shown whole: it has animations, but no .xml beside it names its frames"_s);
}

}  // namespace

void FlxAnimationController::addByNames(const String& name, const Array<String>& frameNames, double frameRate,
                                        bool looped, bool flipX, bool flipY) {
  add(name, findByNames(frameNames), frameRate, looped, flipX, flipY);
}

void FlxAnimationController::appendByNames(const String& name, const Array<String>& frameNames) {
  append(name, findByNames(frameNames));
}

Array<int> FlxAnimationController::findByNames(const Array<String>& frameNames) {
  Array<int> found = Array<int>::make();
  if (owner && owner->frames && frameNames)
    for (String frame : frameNames) found.push(owner->frames->getIndexByName(frame));
  return found;
}

void FlxAnimationController::addByStringIndices(const String& name, const String& prefix, const Array<String>& indices,
                                                const String& postfix, double frameRate, bool looped, bool flipX,
                                                bool flipY) {
  Array<String> names = Array<String>::make();
  if (indices)
    for (String index : indices) names.push(prefix + index + (postfix ? postfix : ""));
  addByNames(name, names, frameRate, looped, flipX, flipY);
}

void FlxAnimationController::addByIndices(const String& name, const String& prefix, const Array<int>& indices,
                                          const String& postfix, double frameRate, bool looped, bool flipX,
                                          bool flipY) {
  const Array<int> found = findByIndices(prefix, indices, postfix);
  if (found.isEmpty()) reportMissing(owner, name, prefix);
  add(name, found, frameRate, looped, flipX, flipY);
}

void FlxAnimationController::appendByIndices(const String& name, const String& prefix, const Array<int>& indices,
                                             const String& postfix) {
  append(name, findByIndices(prefix, indices, postfix));
}

Array<int> FlxAnimationController::findByIndices(const String& prefix, const Array<int>& indices,
                                                 const String& postfix) {
  Array<int> found = Array<int>::make();
  if (!owner || !owner->frames || !indices) return found;
  std::vector<std::pair<int, int>> numbered;  // number in the frame's name, index of the frame
  int position = 0;
  for (const FlxFrame* frame : owner->frames->frames.as<FlxFrame*>()) {
    std::string_view text = frame ? frame->name.view() : "", start = prefix.view(), end = postfix.view();
    if (text.size() >= start.size() + end.size() && text.starts_with(start) && text.ends_with(end))
      numbered.emplace_back(numberIn(text, start.size(), end.size()), position);
    ++position;
  }
  std::sort(numbered.begin(), numbered.end());
  for (int index : indices) {
    auto at = std::lower_bound(numbered.begin(), numbered.end(), std::pair(index, 0));
    if (at != numbered.end() && at->first == index) found.push(at->second);
  }
  return found;
}

Array<int> FlxAnimationController::findByPrefix(const String& prefix) {
  Array<int> found = Array<int>::make();
  if (!owner || !owner->frames || !prefix) return found;
  std::vector<std::pair<int, int>> numbered;
  size_t postfix = 0;  // length of the text after the number in a frame's name, such as ".png"; the same in all names
  int position = 0;
  for (const FlxFrame* frame : owner->frames->frames.as<FlxFrame*>()) {
    std::string_view name = frame ? frame->name.view() : "";
    if (frame && frame->name && name.starts_with(prefix.view())) {
      if (numbered.empty()) {
        size_t dot = name.find('.', prefix.view().size());
        postfix = dot == name.npos ? 0 : name.size() - dot;
      }
      numbered.emplace_back(numberIn(name, prefix.view().size(), postfix), position);
    }
    ++position;
  }
  std::sort(numbered.begin(), numbered.end());
  for (auto [number, index] : numbered) found.push(index);
  return found;
}

void FlxAnimationController::addByPrefix(const String& name, const String& prefix, double frameRate, bool looped,
                                         bool flipX, bool flipY) {
  const Array<int> found = findByPrefix(prefix);
  if (found.isEmpty()) reportMissing(owner, name, prefix);
  add(name, found, frameRate, looped, flipX, flipY);
}

void FlxAnimationController::appendByPrefix(const String& name, const String& prefix) {
  append(name, findByPrefix(prefix));
}

void FlxAnimationController::play(const String& animName, bool force, bool reversed, int frame) {
  if (!animName) {
    stop();
    _curAnim = nullptr;
    return;
  }
  Ref<FlxAnimation> next = getByName(animName);
  if (!next) {
    // Logs the same missing name only once in a row, because some scripts request it in every frame.
    if (!(missing_ == animName)) FlxG::log->warn("No animation called \""_s + animName + "\""_s);
    missing_ = animName;
    return;
  }
  if (_curAnim && _curAnim.get() != next.get()) _curAnim->stop();
  _curAnim = next;
  next->play(force, reversed, frame);
}

void FlxAnimationController::reset() {
  if (_curAnim) _curAnim->reset();
}
void FlxAnimationController::finish() {
  if (_curAnim) _curAnim->finish();
}
void FlxAnimationController::stop() {
  if (_curAnim) _curAnim->stop();
}
void FlxAnimationController::pause() {
  if (_curAnim) _curAnim->pause();
}
void FlxAnimationController::resume() {
  if (_curAnim) _curAnim->resume();
}
void FlxAnimationController::reverse() {
  if (_curAnim) _curAnim->reverse();
}

Array<String> FlxAnimationController::getNameList() {
  Array<String> names = Array<String>::make();
  for (auto [name, animation] : _animations) names.push(name);
  return names;
}

Array<Ref<FlxAnimation>> FlxAnimationController::getAnimationList() {
  Array<Ref<FlxAnimation>> all = Array<Ref<FlxAnimation>>::make();
  for (auto [name, animation] : _animations) all.push(animation);
  return all;
}

int FlxAnimationController::getFrameIndex(const Ref<FlxFrame>& frame) {
  return owner && owner->frames && frame ? owner->frames->frames.indexOf(frame) : -1;
}

void FlxAnimationController::rename(const String& oldName, const String& newName) {
  Ref<FlxAnimation> animation = getByName(oldName);
  if (!animation || !newName) return;
  _animations.remove(oldName);
  animation->name = newName;
  own(animation);
}

void FlxAnimationController::destroyAnimations() {
  _curAnim = nullptr;
  for (Ref<FlxAnimation> animation : getAnimationList()) animation->destroy();
  _animations.clear();
  if (const auto rotated = std::exchange(_prerotated, nullptr)) rotated->destroy();
}

void FlxAnimationController::createPrerotated(const Ref<FlxAnimationController>& controller) {
  destroyAnimations();
  FlxSprite* sprite = controller ? controller->owner : owner;
  if (!sprite) return;
  _prerotated = make<FlxPrerotatedAnimation>(this, sprite->bakedRotationAngle);
  _prerotated->belongTo(this);
  _prerotated->angle = sprite->angle;
}

Ref<FlxAnimationController> FlxAnimationController::copyFrom(const Ref<FlxAnimationController>& controller) {
  if (!controller || controller.get() == this) return this;
  destroyAnimations();
  for (auto [name, animation] : controller->_animations) own(animation->clone(this).as<FlxAnimation>());
  if (controller->_prerotated) createPrerotated(controller);
  if (controller->_curAnim) play(controller->_curAnim->name, true, controller->_curAnim->reversed);
  if (controller->_curAnim && _curAnim) _curAnim->curFrame = controller->_curAnim->curFrame;
  return this;
}

void FlxAnimationController::destroy() {
  destroyAnimations();
  callback = finishCallback = nullptr;
  belongTo(nullptr);
}

int FlxAnimationController::set_frameIndex(int value) {
  if (!owner || value < 0 || value >= numFrames) return frameIndex;
  frameIndex.value = value;
  owner->frame = owner->frames->frames[value];
  return value;
}

String FlxAnimationController::get_frameName() { return owner && owner->frame ? owner->frame->name : String(); }

String FlxAnimationController::set_frameName(const String& value) {
  if (owner && owner->frames && value && owner->frames->exists(value)) {
    stop();
    frameIndex = owner->frames->getIndexByName(value);
  }
  return value;
}

String FlxAnimationController::set_name(const String& value) {
  play(value);
  return value;
}

bool FlxAnimationController::set_paused(bool value) {
  value ? pause() : resume();
  return value;
}

bool FlxAnimationController::set_finished(bool value) {
  if (value) finish();
  return value;
}

int FlxAnimationController::get_numFrames() { return owner ? owner->numFrames : 0; }

void FlxAnimationController::changed(FlxAnimation* animation) {
  frameIndex = animation->curIndex;
  if (callback) callback(animation->name, animation->curFrame, animation->curIndex);
}

void FlxAnimationController::ended(FlxAnimation* animation) {
  if (finishCallback) finishCallback(animation->name);
}

}  // namespace flixel::animation
