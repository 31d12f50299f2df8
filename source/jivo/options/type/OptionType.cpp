/*
 * Gives option rows their common behaviour: brightness that follows the selection, a default owner
 * for the changed field, and clicks that act as steps.
 */
#include "jivo/options/type/OptionType.h"

#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "jivo/options/Options.h"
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

Value OptionType::ownerOf(const Value& parent) { return parent.isNull() ? Value(classOf<Options>()) : parent; }

void OptionType::changeByClick(const Ref<flixel::FlxSprite>& value) {
  const Ref<flixel::input::mouse::FlxMouse>& mouse = flixel::FlxG::mouse;
  // A value at x 400 with a width of 200 is split at 500: a click at 499 gives -1, one at 500
  // gives 1.
  if (mouse->justReleased) onChangeSelection(mouse->x < value->x + value->width / 2 ? -1 : 1);
}

}  // namespace jivo::options::type
