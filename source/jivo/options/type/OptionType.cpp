#include "jivo/options/type/OptionType.h"

#include "jivo/options/PlayerSettings.h"

namespace jivo::options::type {

void OptionType::construct(const String& desc) {
  FlxTypedSpriteGroup::construct();
  this->desc = desc;
}

Ref<Controls> OptionType::get_controls() { return PlayerSettings::solo->controls; }

void OptionType::update(double elapsed) {
  FlxTypedSpriteGroup::update(elapsed);
  alpha = selected ? 1 : 0.6;
}

}  // namespace jivo::options::type
