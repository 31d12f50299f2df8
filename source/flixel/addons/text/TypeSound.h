#pragma once

#include "openfl/media/Sound.h"

namespace flixel::addons::text {

// A soft click, as of a key: what FlxTypeText types with where a mod has no sound of its own.
class TypeSound : public openfl::media::Sound {
 public:
  void construct();
};

}  // namespace flixel::addons::text
