// The animations of one sprite, by name, and the current animation.
//
// Names and frames that don't exist are ignored, because they come from mods.
#pragma once

#include "flixel/animation/FlxAnimation.h"

namespace flixel {
class FlxSprite;
}
namespace flixel::graphics::frames {
class FlxFrame;
}

namespace flixel::animation {

class FlxPrerotatedAnimation;

class FlxAnimationController : public Object {
 public:
  using Self = FlxAnimationController;
  FlxAnimationController() { freeAfterFrame(); }
  void construct(const Ref<FlxSprite>& sprite = {}) {
    owner = sprite;
    strongOwner_ = sprite;
  }

  HIDDEN FlxSprite* owner = nullptr;
  // Called by the sprite that stores this controller in "animation". The sprite must clear "owner" before it is freed
  // or gets another controller.
  HIDDEN void belongTo(FlxSprite* sprite) {
    owner = sprite;
    strongOwner_ = nullptr;
  }
  Map<String, Ref<FlxAnimation>> _animations = Map<String, Ref<FlxAnimation>>::make();
  Ref<FlxAnimation> _curAnim;
  Ref<FlxPrerotatedAnimation> _prerotated;         // only for sprites with pre-rotated frames
  PROPERTY_ACCESSORS(Ref<FlxAnimation>, curAnim);  // null until an animation is played
  PROPERTY(int, frameIndex) = -1;                  // index of the frame shown; invalid values are ignored
  PROPERTY_ACCESSORS(String, frameName);
  PROPERTY_ACCESSORS(String, name);
  PROPERTY_ACCESSORS(bool, paused);
  PROPERTY_ACCESSORS(bool, finished);
  PROPERTY_READER(int, numFrames);
  Function callback;  // called when the frame changes: (name, index in the animation, index in the sprite's frames)
  Function finishCallback;  // called when an animation that isn't looped ends: (name)
  double timeScale = 1;

  virtual void update(double elapsed);
  virtual void add(const String& name, const Array<int>& frames, double frameRate = 30, bool looped = true,
                   bool flipX = false, bool flipY = false);
  virtual void append(const String& name, const Array<int>& frames);
  virtual void remove(const String& name);
  virtual void addByNames(const String& name, const Array<String>& frameNames, double frameRate = 30,
                          bool looped = true, bool flipX = false, bool flipY = false);
  virtual void addByStringIndices(const String& name, const String& prefix, const Array<String>& indices,
                                  const String& postfix, double frameRate = 30, bool looped = true, bool flipX = false,
                                  bool flipY = false);
  // Adds an animation of the frames that are named prefix + number + postfix. "indices" are the numbers; leading zeros
  // in the names are ignored.
  virtual void addByIndices(const String& name, const String& prefix, const Array<int>& indices, const String& postfix,
                            double frameRate = 30, bool looped = true, bool flipX = false, bool flipY = false);
  // Adds an animation of all frames whose names begin with the prefix, sorted by the numbers in the names.
  virtual void addByPrefix(const String& name, const String& prefix, double frameRate = 30, bool looped = true,
                           bool flipX = false, bool flipY = false);
  virtual void appendByPrefix(const String& name, const String& prefix);
  virtual void appendByNames(const String& name, const Array<String>& frameNames);
  virtual void appendByIndices(const String& name, const String& prefix, const Array<int>& indices,
                               const String& postfix);

  // Creates _prerotated from bakedRotationAngle of the sprite, or of the given controller's sprite.
  virtual void createPrerotated(const Ref<FlxAnimationController>& controller = nullptr);

  virtual void play(const String& animName, bool force = false, bool reversed = false, int frame = 0);
  virtual void reset();
  virtual void finish();
  virtual void stop();
  virtual void pause();
  virtual void resume();
  virtual void reverse();

  bool exists(const String& name) { return name && _animations.exists(name); }
  Ref<FlxAnimation> getByName(const String& name) { return name ? _animations.get(name) : nullptr; }
  Array<String> getNameList();
  Array<Ref<FlxAnimation>> getAnimationList();
  int getFrameIndex(const Ref<graphics::frames::FlxFrame>& frame);
  virtual void rename(const String& oldName, const String& newName);
  virtual void destroyAnimations();
  virtual void clearAnimations() { destroyAnimations(); }
  virtual Ref<FlxAnimationController> copyFrom(const Ref<FlxAnimationController>& controller);
  virtual void destroy();

  Ref<FlxAnimation> get_curAnim() { return _curAnim; }
  virtual Ref<FlxAnimation> set_curAnim(const Ref<FlxAnimation>& value) { return _curAnim = value; }
  virtual int set_frameIndex(int value);
  virtual String get_frameName();
  virtual String set_frameName(const String& value);
  virtual String get_name() { return _curAnim ? _curAnim->name : String(); }
  virtual String set_name(const String& value);
  virtual bool get_paused() { return _curAnim && _curAnim->paused; }
  virtual bool set_paused(bool value);
  virtual bool get_finished() { return !_curAnim || _curAnim->finished; }
  virtual bool set_finished(bool value);
  virtual int get_numFrames();

  // Called by the animations when their frame changes, and when they end.
  HIDDEN void changed(FlxAnimation* animation);
  HIDDEN void ended(FlxAnimation* animation);

 protected:
  ~FlxAnimationController() override { FlxAnimationController::finalize(); }
  void finalize() noexcept override;
  // Stores the animation under its name. An existing animation with this name is removed.
  void own(const Ref<FlxAnimation>& animation);

 private:
  // Clears the pointers between this controller and an animation that was removed: scripts may still use the animation
  // after the controller is freed.
  void drop(const Ref<FlxAnimation>& animation);
  Array<int> validFrames(const Array<int>& frames);
  Array<int> findByPrefix(const String& prefix);
  Array<int> findByNames(const Array<String>& frameNames);
  Array<int> findByIndices(const String& prefix, const Array<int>& indices, const String& postfix);
  Ref<FlxSprite> strongOwner_;  // null if the owner stores this controller; else keeps the owner alive
  String missing_;              // last name that play() didn't find
};

}  // namespace flixel::animation
