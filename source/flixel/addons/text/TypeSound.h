#pragma once

#include "openfl/media/Sound.h"

namespace flixel::addons::text {

// Soft click, as of a key: the default typing sound of FlxTypeText.
class TypeSound : public openfl::media::Sound {
 public:
  void construct();
};

}  // namespace flixel::addons::text
