#pragma once

#include "jivo/editors/ui/UISliceSprite.h"

namespace jivo::backend::shaders {
class CustomShader;
}

namespace jivo::editors::ui {

class UIColorWheelSelector;
class UINumericStepper;
class UITextBox;

// Colour picker: a square for saturation and brightness, a bar for the hue, and text fields. Its size is 299 by 125
// pixels.
class UIColorwheel : public UISliceSprite {
 public:
  using Self = UIColorwheel;
  void construct(double x, double y, Null<int> color = {});

  static inline double hitBoxExtenstion = 8;  // pixels added to the width and height of the mouse areas

  Ref<flixel::FlxSprite> colorPicker;
  Ref<backend::shaders::CustomShader> colorPickerShader;
  Ref<UIColorWheelSelector> colorPickerSelector;
  Ref<flixel::FlxSprite> colorSlider;
  Ref<UIColorWheelSelector> colorSliderSelector;
  Ref<UITextBox> colorHexTextBox;
  Array<Ref<UINumericStepper>> rgbNumSteppers = Array<Ref<UINumericStepper>>::make();
  Null<int> curColor;
  String curColorString = "#FFFFFF";
  double saturation = 0;
  double brightness = 0;
  double hue = 0;             // 0 to 360
  bool colorChanged = false;  // the user has changed the colour

  void update(double elapsed) override;
  // Call this after changing hue, saturation or brightness. "changed": whether the user has changed the colour.
  virtual void updateWheel(bool changed = true);
  void updateColorPickerMouse(const Ref<flixel::math::FlxBasePoint>& mouse);
  void updateColorSliderMouse(const Ref<flixel::math::FlxBasePoint>& mouse);
  void updateColorPickerSelector();
  void updateColorSliderPickerSelector();

 private:
  void addHues(double x, double y);
  void addFields(double x, double y);
  void setFromColor(int color);
  void applyInput(int color);
  void typedHex(const String& text);
  void typedChannel(int channel, const String& text);
};

}  // namespace jivo::editors::ui
