#pragma once

#include "flixel/text/FlxBitmapText.h"
#include "flixel/ui/FlxButton.h"

namespace flixel::ui {

// Button whose label is drawn with a bitmap font.
class FlxBitmapTextButton : public FlxTypedButton {
 public:
  void construct(double x = 0, double y = 0, const String& text = nullptr, const Function& onClick = {}) {
    FlxTypedButton::construct(x, y, onClick);
    if (!text) return;
    Ref<FlxBitmapText> made = make<FlxBitmapText>(0.0, 0.0, text);
    made->textColor = 0xff333333;
    label = made;
  }
};

}  // namespace flixel::ui
