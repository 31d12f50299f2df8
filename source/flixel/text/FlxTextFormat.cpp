/*
 * Fills an OpenFL TextFormat with the values for a part of a text, leaving font and size null.
 */
#include "flixel/text/FlxTextFormat.h"

#include "openfl/text/TextFormat.h"

namespace flixel::text {

void FlxTextFormat::construct(Null<int> fontColor, Null<bool> bold, Null<bool> italic, Null<int> borderColor,
                              Null<bool> underline) {
  format = make<openfl::text::TextFormat>(String(), Null<int>(), fontColor, bold, italic, underline);
  this->borderColor = borderColor.value_or(0);
}

Null<double> FlxTextFormat::set_leading(Null<double> value) {
  // Cut to a whole number: 2.7 becomes 2 here, while the property keeps 2.7.
  format->leading = value ? Null<int>(static_cast<int>(*value)) : Null<int>();
  return leading.value = value;
}

}  // namespace flixel::text
