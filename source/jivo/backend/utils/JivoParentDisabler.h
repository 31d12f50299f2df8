// Pauses everything behind a sub-state: the tweens, timers, cameras and sounds that are active when this object is
// created. They continue when this object is destroyed.
#pragma once

#include "flixel/FlxBasic.h"

namespace flixel::sound {
class FlxSound;
}
namespace flixel::tweens {
class FlxTween;
}
namespace flixel::util {
class FlxTimer;
}

namespace jivo::backend::utils {

class JivoParentDisabler : public flixel::FlxBasic {
 public:
  Array<Ref<flixel::tweens::FlxTween>> __tweens;
  Array<Ref<flixel::FlxCamera>> __cameras;
  Array<Ref<flixel::util::FlxTimer>> __timers;
  Array<Ref<flixel::sound::FlxSound>> __sounds;
  bool __replaceUponDestroy = false;  // destroy() ends tweens and timers that were started in the meantime

  void construct(bool replaceUponDestroy = false);
  void destroy() override;
  void draw() override {}
  virtual void reset();  // forgets the paused objects without continuing them
};

}  // namespace jivo::backend::utils
