// Updates the active tweens, in the order in which they were added. If the list is replaced, the tweens in the old list
// are paused until that list is assigned again.
#pragma once

#include "flixel/FlxBasic.h"
#include "flixel/util/SafeIterator.h"

namespace flixel::tweens {

class FlxTween;

class FlxTweenManager : public FlxBasic {
 public:
  Array<Ref<FlxTween>> _tweens = Array<Ref<FlxTween>>::make();

  void update(double elapsed) override;
  void destroy() override;
  virtual Ref<FlxTween> add(const Ref<FlxTween>& tween, bool start = false);  // never adds a tween twice
  virtual Ref<FlxTween> remove(const Ref<FlxTween>& tween, bool destroy = true);
  virtual void clear();
  virtual void cancelTweensOf(const Value& object, const Array<String>& fieldPaths = {});
  // Complete the tweens at once, except endless tweens.
  virtual void completeTweensOf(const Value& object, const Array<String>& fieldPaths = {});
  virtual void completeAll();
  virtual bool containsTweensOf(const Value& object, const Array<String>& fieldPaths = {});
  void forEach(const Function& function);

 private:
  template <class Do>
  void eachOf(const Value& object, const Array<String>& fieldPaths, Do action);
  util::SafeIterator<FlxTween> walk_;
};

}  // namespace flixel::tweens
