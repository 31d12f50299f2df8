// Animation controller of a FlxAnimate sprite. An animation plays a symbol, or some frames of it.
#pragma once

#include "flixel/animation/FlxAnimationController.h"
#include "flxanimate/Atlas.h"

namespace flxanimate {

using flixel::animation::FlxAnimation;

// Animation whose frame numbers are those of a symbol.
class FlxSymbolAnimation : public FlxAnimation {
 public:
  void construct(const Ref<FlxSymbol>& symbol, const String& name, const Array<int>& frames, double frameRate,
                 bool looped);
  Ref<FlxSymbol> symbol;
  Ref<flixel::animation::FlxBaseAnimation> clone(flixel::animation::FlxAnimationController* newParent) override;
};

class FlxAnim : public flixel::animation::FlxAnimationController {
 public:
  using Self = FlxAnim;
  void construct(const Ref<Atlas>& atlas);

  Map<String, Ref<FlxSymbol>> symbolDictionary;
  using Animations = Map<String, Ref<FlxAnimation>>;
  PROPERTY_READER(Animations, animsMap);
  PROPERTY_READER(Ref<FlxSymbol>, curSymbol);
  PROPERTY_ACCESSORS(int, curFrame);
  PROPERTY_READER(int, length);  // number of frames of the current animation
  PROPERTY_READER(bool, reversed);

  void addBySymbol(const String& name, const String& symbol, double frameRate = 24, bool looped = true);
  void addBySymbolIndices(const String& name, const String& symbol, const Array<int>& indices, double frameRate = 24,
                          bool looped = true);
  // Plays an animation. If no animation has this name, plays the symbol with this name once.
  void play(const String& name, bool force = false, bool reversed = false, int frame = 0) override;

  Animations get_animsMap() { return _animations; }
  Ref<FlxSymbol> get_curSymbol();
  int get_curFrame() { return _curAnim ? _curAnim->curFrame.value : 0; }
  int set_curFrame(int value) { return _curAnim ? _curAnim->set_curFrame(value) : 0; }
  int get_length() { return _curAnim ? _curAnim->get_numFrames() : 0; }
  bool get_reversed() { return _curAnim && _curAnim->reversed; }
  int set_frameIndex(int value) override { return frameIndex.value = value; }

 protected:
  ~FlxAnim() override { FlxAnim::finalize(); }
  void finalize() noexcept override;

 private:
  double frameRate_ = 24;
  Ref<FlxAnimation> symbolAnimation_;  // plays a symbol for which no animation was added
};

}  // namespace flxanimate
