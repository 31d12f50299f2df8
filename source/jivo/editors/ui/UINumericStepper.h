#pragma once

#include "jivo/editors/ui/UITextBox.h"

namespace jivo::editors::ui {

// Text field for a number. To be notified of changes, replace "onChange" with a function that first calls __onChange
// with the text, and then reads "value".
class UINumericStepper : public UITextBox {
 public:
  using Self = UINumericStepper;
  // The field is "width" minus "height" pixels wide.
  void construct(double x, double y, double value = 0, double step = 1, int precision = 0, Null<double> min = {},
                 Null<double> max = {}, int width = 180, int height = 32);

  PROPERTY(double, value) = 0;
  int precision = 0;  // number of decimals that are shown
  Null<double> min;
  Null<double> max;
  double step = 1;  // not used by this class

  virtual void __onChange(const String& text);
  virtual double set_value(double value);
};

}  // namespace jivo::editors::ui
