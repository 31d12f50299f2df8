/*
 * Shows a label beside a number and changes the number by changeVal per step. The field is read
 * once, in construct; after that currentSelection is the working copy, which each step rounds,
 * displays, writes back and passes to the callback.
 */
#include "jivo/options/type/NumOption.h"

#include "flixel/FlxG.h"
#include "flixel/math/FlxMath.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "runtime/Reflect.h"

namespace jivo::options::type {

using flixel::math::FlxMath;
using menus::ui::Alphabet;

void NumOption::construct(const String& text, const String& desc, double min, double max, double changeVal,
                          const String& optionName, const Function& selectCallback, const Value& parent) {
  OptionType::construct(desc);
  this->selectCallback = selectCallback;
  this->min = min;
  this->max = max;
  this->changeVal = changeVal;
  this->optionName = optionName;
  this->parent = ownerOf(parent);
  currentSelection = Reflect::getProperty(this->parent, optionName).toFloat();
  add(__text = make<Alphabet>(100, 20, text, true));
  __text->fitInto(flixel::FlxG::width * 0.6);
  add(__number = make<Alphabet>(__text->width + 120, __text->y + Alphabet::kBesideBold,
                                ": "_s + Value(currentSelection).toString()));
  __number->fitInto(flixel::FlxG::width - 140 - __number->x);
}

void NumOption::onChangeSelection(double change) {
  // The bounds are compared with the value before the step: from 0.5 in steps of 0.25, a max of 1
  // is reached after two steps, and the third returns here without a sound. Comparisons with NaN
  // are false, so such a bound stops nothing.
  if ((currentSelection <= min && change == -1) || (currentSelection >= max && change == 1)) return;
  // Removes the rounding error: 0.2 + 0.1 must be 0.3.
  currentSelection = FlxMath::roundDecimal(currentSelection + change * changeVal, FlxMath::getDecimals(changeVal));
  backend::utils::CoolUtil::playMenuSFX();
  __number->text = ": "_s + Value(currentSelection).toString();
  Reflect::setProperty(parent, optionName, currentSelection);
  if (selectCallback) selectCallback(currentSelection);
}

}  // namespace jivo::options::type
