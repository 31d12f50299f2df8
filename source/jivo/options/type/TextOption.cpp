/*
 * Builds a text row that answers a choice with a sound, a flicker and its callback, which runs at
 * once and doesn't wait for the flicker.
 */
#include "jivo/options/type/TextOption.h"

#include "flixel/FlxG.h"
#include "flixel/effects/FlxFlicker.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/options/Options.h"

namespace jivo::options::type {

void TextOption::construct(const String& name, const String& desc, const Function& selectCallback) {
  OptionType::construct(desc);
  this->selectCallback = selectCallback;
  add(__text = make<menus::ui::Alphabet>(100, 20, name, true));
  __text->fitInto(flixel::FlxG::width - 240);
}

void TextOption::onSelect() {
  OptionType::onSelect();
  backend::utils::CoolUtil::playMenuSFX(backend::utils::CoolSfx::CONFIRM);
  // The row ends up visible, and a flicker that is still running is not restarted.
  flixel::effects::FlxFlicker::flicker(this, 1, Options::flashingMenu ? 0.06 : 0.15, true, false);
  if (selectCallback) selectCallback();
}

}  // namespace jivo::options::type
