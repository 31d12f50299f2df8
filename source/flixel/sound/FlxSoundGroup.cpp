/*
 * Keeps the member list and each sound's group field in step. The list changes before the field
 * does, so a nested add() or remove() for the same sound returns false at once.
 */
#include "flixel/sound/FlxSoundGroup.h"

#include <algorithm>

#include "flixel/sound/FlxSound.h"

namespace flixel::sound {

bool FlxSoundGroup::add(const Ref<FlxSound>& sound) {
  if (!sound || sounds.contains(sound)) return false;
  sounds.push(sound);
  sound->group = this;  // also removes the sound from its old group
  return true;
}

bool FlxSoundGroup::remove(const Ref<FlxSound>& sound) {
  if (!sounds.remove(sound)) return false;
  // A sound that already belongs to another group keeps that group.
  if (sound->group.value.get() == this) sound->group = nullptr;
  return true;
}

void FlxSoundGroup::pause() {
  for (const Ref<FlxSound>& sound : sounds) sound->pause();
}

void FlxSoundGroup::resume() {
  for (const Ref<FlxSound>& sound : sounds) sound->resume();
}

double FlxSoundGroup::set_volume(double value) {
  // The clamped volume is stored first, so it is already in place when the sounds refresh.
  volume.value = std::clamp(value, 0.0, 1.0);
  for (const Ref<FlxSound>& sound : sounds) sound->updateTransform();
  return volume;
}

}  // namespace flixel::sound
