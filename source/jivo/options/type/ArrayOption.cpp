/*
 * Shows a label beside one text out of several, and moves through the list in steps to the left or
 * right. The index currentSelection reads from two parallel arrays, options for the value and
 * displayOptions for the text, so both need the same order and length. A step changes the index,
 * the text and the named field, in this order, and then runs the callback.
 */
#include "jivo/options/type/ArrayOption.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "runtime/Reflect.h"

namespace jivo::options::type {

using menus::ui::Alphabet;

void ArrayOption::construct(const String& text, const String& desc, const Array<Value>& options,
                            const Array<String>& displayOptions, const String& optionName,
                            const Function& selectCallback, const Value& parent) {
  OptionType::construct(desc);
  this->selectCallback = selectCallback;
  this->displayOptions = displayOptions;
  this->options = options;
  this->optionName = optionName;
  this->parent = ownerOf(parent);
  // A value that is not in the list gives -1, so the row starts at the first entry; the field
  // itself stays unchanged until a step is made.
  currentSelection = std::max(options.indexOf(Reflect::getProperty(this->parent, optionName)), 0);
  add(__text = make<Alphabet>(100, 20, text, true));
  __text->fitInto(flixel::FlxG::width * 0.6);
  add(__selectiontext = make<Alphabet>(__text->width + 120, __text->y + Alphabet::kBesideBold, formatTextOption()));
  __selectiontext->fitInto(flixel::FlxG::width - 140 - __selectiontext->x);
}

String ArrayOption::formatTextOption() {
  const bool more = currentSelection < options.length() - 1;
  return ": "_s + (currentSelection > 0 ? "< " : "  ") + displayOptions[currentSelection] + (more ? " >" : "");
}

void ArrayOption::onChangeSelection(double change) {
  if ((currentSelection <= 0 && change == -1) || (currentSelection >= options.length() - 1 && change == 1)) return;
  // Rounds to the nearest whole step: -1 gives floor(-0.5) = -1, and 1 gives floor(1.5) = 1.
  currentSelection += static_cast<int>(std::floor(change + 0.5));
  backend::utils::CoolUtil::playMenuSFX();
  __selectiontext->text = formatTextOption();
  Value chosen = options[currentSelection];
  Reflect::setProperty(parent, optionName, chosen);
  if (selectCallback) selectCallback(chosen);
}

}  // namespace jivo::options::type
