// Freezes what runs behind a sub-state: tweens, timers, cameras and sounds of the moment when it is made.
// When it is destroyed they go on from where they stood.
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
  bool __replaceUponDestroy = false;  // what was started meanwhile ends then

  void construct(bool replaceUponDestroy = false);
  void destroy() override;
  void draw() override {}
  virtual void reset();  // forgets what it froze
};

}  // namespace jivo::backend::utils
