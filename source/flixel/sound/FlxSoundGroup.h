// Sounds with a common volume.
#pragma once

#include "runtime/runtime.h"

namespace flixel::sound {

class FlxSound;

class FlxSoundGroup : public Object {
 public:
  using Self = FlxSoundGroup;
  // Stores the volume as given, so pass a value from 0 to 1; set_volume() clamps later changes.
  void construct(double volume = 1) { this->volume.value = volume; }

  // Holds strong references: a sound stays alive here until remove() takes it out.
  Array<Ref<FlxSound>> sounds = Array<Ref<FlxSound>>::make();
  PROPERTY(double, volume) = 1;

  virtual bool add(const Ref<FlxSound>& sound);
  virtual bool remove(const Ref<FlxSound>& sound);
  virtual void pause();
  virtual void resume();
  virtual double set_volume(double value);
  virtual double getVolume() { return volume; }
};

}  // namespace flixel::sound
