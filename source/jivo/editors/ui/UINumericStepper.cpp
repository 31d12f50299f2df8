/*
 * Keeps an exact number behind a text field that shows it rounded. Typed text goes through
 * __onChange() to the setter of "value", which clamps the number and rewrites the text.
 */
#include "jivo/editors/ui/UINumericStepper.h"

#include <algorithm>
#include <cmath>

#include "flixel/math/FlxMath.h"
#include "runtime/Std.h"

namespace jivo::editors::ui {

using flixel::math::FlxMath;

void UINumericStepper::construct(double x, double y, double value, double step, int precision, Null<double> min,
                                 Null<double> max, int width, int height) {
  UITextBox::construct(x, y, "", width - height, height);
  onChange = Function(this, &UINumericStepper::__onChange);
  this->precision = precision;
  this->min = min;
  this->max = max;
  this->step = step;
  // Assigned last, because the setter already needs min, max and precision.
  this->value = value;
}

static String shown(double value, int precision) {
  return Value(FlxMath::roundDecimal(value, std::max(precision, 0))).toString();
}

void UINumericStepper::__onChange(const String& text) {
  // With 0.126 and precision 2 the field shows 0.13; leaving that text alone keeps 0.126.
  if (text == shown(value, precision)) return;  // the field's own rounded text, not new input: keep the exact value
  std::string typed = text.str();
  std::ranges::replace(typed, ',', '.');  // many keyboards have a comma on the number pad
  // Text without a finite number leaves "value" unchanged.
  if (const double number = Std::parseFloat(typed); std::isfinite(number)) value = number;
}

double UINumericStepper::set_value(double next) {
  next = FlxMath::bound(next, min, max);
  label->text = shown(next, precision);
  return value.value = next;
}

}  // namespace jivo::editors::ui
