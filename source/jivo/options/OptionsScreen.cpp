/*
 * Lays out a column of options and passes the player's input to the selected one. Each update
 * moves the selection, then places the options, then handles keys and mouse buttons. Closing goes
 * through onClose, which OptionsTree sets when it takes in the screen.
 */
#include "jivo/options/OptionsScreen.h"

#include <cmath>
#include <numbers>

#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/menus/ui/Choice.h"
#include "jivo/options/OptionsTree.h"
#include "jivo/options/PlayerSettings.h"
#include "jivo/options/TreeMenu.h"
#include "jivo/options/type/OptionType.h"

namespace jivo::options {

using flixel::FlxG;
using type::OptionType;

void OptionsScreen::construct(const String& name, const String& desc, const Array<Ref<OptionType>>& options) {
  FlxTypedSpriteGroup::construct();
  this->name = name;
  this->desc = desc;
  if (options)
    for (const Ref<OptionType>& option : options) add(option);
}

Ref<OptionType> OptionsScreen::chosen() { return get_members()[curSelected].as<OptionType>(); }

// An option's handler may close this screen or open another one: the same key press must then have no further effect.
bool OptionsScreen::isOpen() { return !parent || parent->top().get() == this; }

void OptionsScreen::update(double elapsed) {
  FlxTypedSpriteGroup::update(elapsed);
  Ref<Controls> keys = PlayerSettings::solo->controls;
  changeSelection(menus::ui::steps(keys, true));
  // Screens lie side by side: at a width of 1280, the screen with id 2 starts at 2560.
  x = id * FlxG::width;
  arrange();
  // Input is ignored once, because the key press that opened this screen would also choose an
  // option here. arrange() still needs the flag, so it is cleared afterwards.
  if (std::exchange(__firstFrame, false)) return;
  const Ref<flixel::input::mouse::FlxMouse>& mouse = FlxG::mouse;
  if (Ref<OptionType> option = chosen()) {
    option->selected = true;
    if (keys->ACCEPT || mouse->justReleased) option->onSelect();
    if (keys->LEFT_P && isOpen()) option->onChangeSelection(-1);
    if (keys->RIGHT_P && isOpen()) option->onChangeSelection(1);
  }
  if ((keys->BACK || mouse->justReleasedRight) && isOpen()) close();
}

void OptionsScreen::arrange() {
  const double way = __firstFrame ? 1 : backend::utils::CoolUtil::getFPSRatio(0.25);
  const double middle = FlxG::camera->scroll->y + FlxG::height / 2.0;
  for (int i = 0; i < length; ++i) {
    Ref<OptionType> option = get_members()[i].as<OptionType>();
    if (!option) continue;
    option->selected = false;
    // Covers a part of the remaining distance. At a height of 720, the selected option tends to y
    // = 300 and the next one to 420.
    option->y += way * ((FlxG::height - optionHeight) / 2 + (i - curSelected) * optionHeight - option->y);
    const double above = option->y + optionHeight / 2 - middle;
    // In the middle the cosine is 1, so the option is at x + 100. At 450 pixels from it (height
    // 720) the cosine is 0, which gives x - 50.
    option->x = x - 50 + 150 * std::abs(std::cos(std::numbers::pi * above / (1.25 * FlxG::height)));
  }
}

// With "force", a change of 0 still refreshes the highlight and the description.
void OptionsScreen::changeSelection(int change, bool force) {
  if (change == 0 && !force) return;
  auto noEvent = [](auto&) {};  // sends no event to scripts
  if (!menus::ui::moveSelection(curSelected, length, change, noEvent, 1)) return;
  if (Ref<OptionType> option = chosen()) option->selected = true;
  updateMenuDesc();
}

void OptionsScreen::updateMenuDesc(const String& text) {
  if (!parent || !parent->treeParent) return;
  Ref<OptionType> option = chosen();
  parent->treeParent->updateDesc(text ? text : option ? option->desc : ""_s);
}

void OptionsScreen::destroy() {
  if (!opensAgain) return FlxTypedSpriteGroup::destroy();
  if (parent && isOpen()) return;  // still needed: it was reopened during its closing animation
  // Drops the links to the tree but keeps the options. OptionsTree::setup() sets both fields
  // again.
  parent = nullptr;
  onClose = [](const Value&) {};
}

void OptionsScreen::close() { onClose(Ref<OptionsScreen>(this)); }

}  // namespace jivo::options
