#include "jivo/backend/utils/JivoParentDisabler.h"

#include "flixel/FlxG.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/tweens/FlxTween.h"
#include "flixel/tweens/FlxTweenManager.h"
#include "flixel/util/FlxTimer.h"
#include "flixel/util/FlxTimerManager.h"
#include "jivo/backend/MusicBeatTransition.h"

namespace jivo::backend::utils {
namespace {

using flixel::FlxG;
using flixel::sound::FlxSound;
using flixel::tweens::FlxTween;
using flixel::util::FlxTimer;

// Without those of a screen that is gone: what they changed is destroyed.
Array<Ref<FlxTween>> stillWanted(const Array<Ref<FlxTween>>& tweens) {
  auto wanted = Array<Ref<FlxTween>>::make();
  for (const Ref<FlxTween>& tween : tweens) {
    auto target = tween->target().to<Ref<flixel::FlxBasic>>();
    if (!target || !target->destroyed) wanted.push(tween);
  }
  return wanted;
}

// In a new list: the manager may be walking the old one.
template <class T>
void giveBack(Array<Ref<T>>& list, const Array<Ref<T>>& frozen, bool replace) {
  if (!frozen) return;
  list = replace ? frozen.copy() : list.concat(frozen);
}

}  // namespace

void JivoParentDisabler::construct(bool replaceUponDestroy) {
  FlxBasic::construct();
  reset();
  __replaceUponDestroy = replaceUponDestroy;
  auto& tweens = FlxTween::globalManager->_tweens;
  auto& timers = FlxTimer::globalManager->_timers;
  __tweens = std::exchange(tweens, Array<Ref<FlxTween>>::make());
  __timers = std::exchange(timers, Array<Ref<FlxTimer>>::make());
  for (const Ref<flixel::FlxCamera>& camera : FlxG::cameras->list) {
    if (camera->paused) continue;
    camera->paused = true;
    __cameras.push(camera);
  }
  for (const Ref<flixel::FlxBasic>& member : FlxG::sound->list->members) {
    auto sound = member.as<FlxSound>();
    // Behind the curtain of a switch, what belongs to no screen sounds on: the answer to the key that caused it.
    if (!sound || !sound->playing || (replaceUponDestroy && sound->persist)) continue;
    sound->pause();
    __sounds.push(sound);
  }
}

void JivoParentDisabler::destroy() {
  FlxBasic::destroy();
  if (__replaceUponDestroy) __tweens = stillWanted(__tweens);
  giveBack(FlxTween::globalManager->_tweens, __tweens, __replaceUponDestroy);
  giveBack(FlxTimer::globalManager->_timers, __timers, __replaceUponDestroy);
  for (const Ref<flixel::FlxCamera>& camera : __cameras) camera->paused = false;
  // Behind the curtain of a switch they would be heard for one more frame.
  const bool leaving = MusicBeatTransition::isSwitchPending();
  for (const Ref<FlxSound>& sound : __sounds)
    if (!leaving || sound->persist) sound->play();
  reset();
  __replaceUponDestroy = false;  // a second call gives nothing back twice
}

void JivoParentDisabler::reset() {
  __tweens = Array<Ref<FlxTween>>::make();
  __cameras = Array<Ref<flixel::FlxCamera>>::make();
  __timers = Array<Ref<FlxTimer>>::make();
  __sounds = Array<Ref<FlxSound>>::make();
}

}  // namespace jivo::backend::utils
