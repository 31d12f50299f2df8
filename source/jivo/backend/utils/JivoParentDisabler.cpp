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

// Leaves out tweens whose target was destroyed with its screen.
Array<Ref<FlxTween>> withLivingTargets(const Array<Ref<FlxTween>>& tweens) {
  auto wanted = Array<Ref<FlxTween>>::make();
  for (const Ref<FlxTween>& tween : tweens) {
    auto target = tween->target().to<Ref<flixel::FlxBasic>>();
    if (!target || !target->destroyed) wanted.push(tween);
  }
  return wanted;
}

// Gives the paused tweens or timers back to their manager. Creates a new list, because the manager may be iterating
// over the old list.
template <class T>
void restore(Array<Ref<T>>& list, const Array<Ref<T>>& frozen, bool replace) {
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
    // During the transition of a state switch, sounds that outlive the screen continue, such as the sound of the key
    // press that caused the switch.
    if (!sound || !sound->playing || (replaceUponDestroy && sound->persist)) continue;
    sound->pause();
    __sounds.push(sound);
  }
}

void JivoParentDisabler::destroy() {
  FlxBasic::destroy();
  if (__replaceUponDestroy) __tweens = withLivingTargets(__tweens);
  restore(FlxTween::globalManager->_tweens, __tweens, __replaceUponDestroy);
  restore(FlxTimer::globalManager->_timers, __timers, __replaceUponDestroy);
  for (const Ref<flixel::FlxCamera>& camera : __cameras) camera->paused = false;
  // Before a state switch, sounds that end with the screen aren't continued: they would be audible for one more frame.
  const bool leaving = MusicBeatTransition::isSwitchPending();
  for (const Ref<FlxSound>& sound : __sounds)
    if (!leaving || sound->persist) sound->play();
  JivoParentDisabler::reset();   // not a script's override
  __replaceUponDestroy = false;  // so that a second call changes nothing
}

void JivoParentDisabler::reset() {
  __tweens = Array<Ref<FlxTween>>::make();
  __cameras = Array<Ref<flixel::FlxCamera>>::make();
  __timers = Array<Ref<FlxTimer>>::make();
  __sounds = Array<Ref<FlxSound>>::make();
}

}  // namespace jivo::backend::utils
