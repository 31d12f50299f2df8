#pragma once

#include "jivo/editors/ui/UITextBox.h"

namespace jivo::editors::ui {

// A field for a number. One that wants to hear of changes replaces "onChange" with a function that first hands the
// text to __onChange and then reads "value".
class UINumericStepper : public UITextBox {
 public:
  using Self = UINumericStepper;
  // The field is as much narrower than "width" as it is high.
  void construct(double x, double y, double value = 0, double step = 1, int precision = 0, Null<double> min = {},
                 Null<double> max = {}, int width = 180, int height = 32);

  PROPERTY(double, value) = 0;
  int precision = 0;  // decimals that one sees
  Null<double> min;
  Null<double> max;
  double step = 1;  // for whoever offers steps

  virtual void __onChange(const String& text);
  virtual double set_value(double value);
};

}  // namespace jivo::editors::ui
