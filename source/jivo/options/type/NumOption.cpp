#include "jivo/options/type/NumOption.h"

#include <cmath>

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

// Repeats the step while a key is held. The steps get larger after some time.
void NumOption::update(double elapsed) {
  OptionType::update(elapsed);
  constexpr double kStepsPerSecond = 15;
  const Ref<backend::system::Controls> keys = controls;
  const int way = selected ? keys->RIGHT - keys->LEFT : 0;
  const double before = std::exchange(held_, way ? held_ + elapsed : 0);
  if (held_ < 0.4 || std::floor(held_ * kStepsPerSecond) == std::floor(before * kStepsPerSecond)) return;
  const double room = (way < 0 ? currentSelection - min : max - currentSelection) / changeVal;
  if (room > 0) onChangeSelection(way * std::min(held_ < 1.5 ? 1.0 : 5.0, room));
}

void NumOption::onChangeSelection(double change) {
  if (change < 0 ? currentSelection <= min : currentSelection >= max) return;
  // Removes the rounding error: 0.2 + 0.1 must be 0.3.
  currentSelection = FlxMath::roundDecimal(currentSelection + change * changeVal, FlxMath::getDecimals(changeVal));
  backend::utils::CoolUtil::playMenuSFX();
  __number->text = ": "_s + Value(currentSelection).toString();
  Reflect::setProperty(parent, optionName, currentSelection);
  if (selectCallback) selectCallback(currentSelection);
}

}  // namespace jivo::options::type
