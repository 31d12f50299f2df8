/*
 * Keeps a colour as hue, saturation and brightness and derives the display from these three. Mouse
 * input changes them directly, text input goes through applyInput and setFromColor, and both paths
 * end in updateWheel, which computes curColor and refreshes the shader, the rings and the text
 * fields. RGB couldn't be the source, because a grey has no hue: the ring on the bar would jump
 * when the user drags to the edge of the square.
 */
#include "jivo/editors/ui/UIColorwheel.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/util/Alive.h"
#include "flixel/util/FlxColor.h"
#include "flixel/util/FlxSpriteUtil.h"
#include "jivo/backend/shaders/CustomShader.h"
#include "jivo/editors/ui/UIColorWheelSelector.h"
#include "jivo/editors/ui/UINumericStepper.h"
#include "jivo/editors/ui/UIUtil.h"
#include "openfl/display/BitmapData.h"

namespace jivo::editors::ui {

using flixel::FlxG;
using flixel::FlxSprite;
using flixel::math::FlxBasePoint;
using flixel::math::FlxPoint;
using flixel::util::FlxColor;
using flixel::util::FlxSpriteUtil;

// Converts HSB to RGB. FlxColor's conversions aren't used, because they change a colour slightly, even if the player
// only opens and saves a dialog.
static int colorOf(double hue, double saturation, double brightness) {
  // Computes one channel, which falls as "missing" rises from 0 to 1. For hue 30 at full
  // saturation and brightness, the sectors are 5.5, 3.5 and 1.5, so "missing" is 0, 0.5 and 1, and
  // the channels are 255, 128 and 0.
  auto channel = [&](double turn) {
    const double sector = std::fmod(turn + hue / 60, 6);
    const double missing = saturation * std::clamp(std::min(sector, 4 - sector), 0.0, 1.0);
    return static_cast<int>(std::lround(255 * brightness * (1 - missing)));
  };
  return FlxColor::fromRGB(channel(5), channel(3), channel(1));
}

// Inverse of colorOf. A grey gets hue 0, and black also gets saturation 0, which avoids dividing
// by zero. A negative sector wraps around: for 0xFF0080 it is about -0.5, becomes 5.5 and gives
// hue 330.
void UIColorwheel::setFromColor(int color) {
  curColor = color;
  const FlxColor c = color;
  const double r = c.redFloat(), g = c.greenFloat(), b = c.blueFloat();
  const double most = std::max({r, g, b}), spread = most - std::min({r, g, b});
  double sector = 0;
  if (spread > 0) sector = most == r ? (g - b) / spread : most == g ? 2 + (b - r) / spread : 4 + (r - g) / spread;
  hue = 60 * (sector < 0 ? sector + 6 : sector);
  saturation = most > 0 ? spread / most : 0;
  brightness = most;
}

void UIColorwheel::construct(double x, double y, Null<int> color) {
  UISliceSprite::construct(x, y, 299, 125, "editors/ui/inputbox");
  setFromColor(color ? *color : 0);
  colorPickerShader = make<backend::shaders::CustomShader>("engine/colorPicker");
  colorPicker = make<FlxSprite>(x + 12.5, y + 12.5);
  colorPicker->makeGraphic(100, 100, 0, true);
  FlxSpriteUtil::drawRoundRect(colorPicker, 0, 0, 100, 100, 10, 10);
  colorPicker->shader = colorPickerShader;
  colorPickerSelector = make<UIColorWheelSelector>(colorPicker->x + 84, colorPicker->y);
  // The order matters: addFields is placed relative to the slider that addHues makes, and
  // updateWheel writes to all these widgets.
  addHues(colorPicker->x + 112.5, colorPicker->y);
  addFields(colorSlider->x + 28.5, colorSlider->y + 16);
  updateWheel(false);
}

void UIColorwheel::addHues(double x, double y) {
  colorSlider = make<FlxSprite>(x, y);
  colorSlider->makeGraphic(16, 100, 0, true);
  FlxSpriteUtil::drawRoundRect(colorSlider, 0, 0, 16, 100, 10, 10);
  Ref<openfl::display::BitmapData> pixels = colorSlider->pixels;
  for (int row = 0; row < pixels->height; ++row) {
    // The first and the last row are both red, with hue 0 and 360. Of 100 rows, row 33 has hue
    // 120, which is green.
    const int color = colorOf(360.0 * row / (pixels->height - 1), 1, 1);
    for (int column = 0; column < pixels->width; ++column)
      pixels->setPixel(column, row, color);  // keeps the alpha, because the corners are round
  }
  colorSliderSelector = make<UIColorWheelSelector>(x, y);
}

void UIColorwheel::addFields(double x, double y) {
  colorHexTextBox = make<UITextBox>(x, y, "", 100, 28);
  colorHexTextBox->onChange = Function(this, &UIColorwheel::typedHex);
  auto hexLabel = make<UIText>(x - 2, y - 18, 0, "Hex (#FFFFFF)", 13);
  for (int i = 0; i < 3; ++i) {
    auto field = make<UINumericStepper>(x + 2 + 44 * i, y + 53.5, 0, 1, 0, 0.0, 255.0, 68, 28);
    field->antialiasing = true;
    field->ID = i;
    // Index 0 is red, 1 is green and 2 is blue, as in updateWheel and typedChannel.
    field->onChange = flixel::util::whileAlive(this, [this, i](const String& text) { typedChannel(i, text); });
    members.push(field);
    rgbNumSteppers.push(field);
  }
  auto rgbLabel = make<UIText>(x, y + 35.5, 0, "RGB (255,255,255)", 13);
  colorPicker->antialiasing = colorSlider->antialiasing = colorHexTextBox->antialiasing = true;
  for (const Ref<FlxSprite>& part :
       {colorPicker, Ref<FlxSprite>(colorPickerSelector), colorSlider, Ref<FlxSprite>(colorSliderSelector),
        Ref<FlxSprite>(colorHexTextBox), Ref<FlxSprite>(hexLabel), Ref<FlxSprite>(rgbLabel)})
    members.push(part);
}

void UIColorwheel::updateWheel(bool changed) {
  if (changed) colorChanged = true;
  colorPickerShader->hset("hue", hue / 360);
  curColor = colorOf(hue, saturation, brightness);
  color = colorPickerSelector->curColor = *curColor;
  // The ring on the bar shows the pure hue, whatever the saturation and brightness.
  colorSliderSelector->curColor = colorOf(hue, 1, 1);
  updateColorPickerSelector();
  updateColorSliderPickerSelector();
  const FlxColor c = *curColor;
  colorHexTextBox->label->text = curColorString = c.toWebString();
  const int channels[] = {c.red(), c.green(), c.blue()};
  for (int i = 0; i < 3; ++i) rgbNumSteppers[i]->value = channels[i];
}

// The position is relative to the square, whose top is full brightness. The point (50, 25) in 100
// by 100 pixels gives saturation 0.5 and brightness 0.75.
void UIColorwheel::updateColorPickerMouse(const Ref<FlxBasePoint>& mouse) {
  saturation = mouse->x / colorPicker->width;
  brightness = 1 - mouse->y / colorPicker->height;
}

void UIColorwheel::updateColorSliderMouse(const Ref<FlxBasePoint>& mouse) {
  hue = mouse->y / colorSlider->height * 360;
}

void UIColorwheel::updateColorPickerSelector() {
  // The circle in the ring starts at 2 and is 12 pixels wide, so its centre is at 8.
  colorPickerSelector->selector->setPosition(colorPicker->x + colorPicker->width * saturation - 8,
                                             colorPicker->y + colorPicker->height * (1 - brightness) - 8);
}

void UIColorwheel::updateColorSliderPickerSelector() {
  colorSliderSelector->selector->setPosition(colorSlider->x,
                                             colorSlider->y + (colorSlider->height - 1) * hue / 360 - 8);
}

void UIColorwheel::update(double elapsed) {
  if (hovered && FlxG::mouse->pressed && ownsPress()) {
    const UIUtil::Point mouse = UIUtil::mouseOn(this);
    // With the default of 8, each area reaches 4 pixels further on every side. Clamping maps this
    // margin to the edge, so that the extreme values are easy to hit. The areas are 12.5 pixels
    // apart, so the margins don't overlap.
    const double more = hitBoxExtenstion / 2;
    for (const Ref<FlxSprite>& area : {colorPicker, colorSlider}) {
      const double left = mouse.x - area->x, top = mouse.y - area->y, width = area->width, height = area->height;
      if (left <= -more || left >= width + more || top <= -more || top >= height + more) continue;
      auto inside = FlxPoint::get(std::clamp(left, 0.0, width), std::clamp(top, 0.0, height));
      area == colorSlider ? updateColorSliderMouse(inside) : updateColorPickerMouse(inside);
      inside->put();
      updateWheel();
      break;
    }
  }
  UISliceSprite::update(elapsed);
}

// Applies the colour from a text field. A field that only got and lost the focus doesn't count as a change.
void UIColorwheel::applyInput(int entered) {
  // Skipping setFromColor for an equal colour keeps the hue of a grey. updateWheel runs anyway, to
  // replace the typed text with the normal form.
  const bool changed = FlxColor(entered).rgb() != FlxColor(*curColor).rgb();
  if (changed) setFromColor(entered);
  updateWheel(changed);
}

void UIColorwheel::typedHex(const String& text) {
  const Null<int> entered = FlxColor::fromString(text);
  // Text that isn't a colour counts as white.
  applyInput(entered ? *entered : FlxColor::WHITE);
}

void UIColorwheel::typedChannel(int channel, const String& text) {
  UINumericStepper& field = *rgbNumSteppers[channel];
  field.__onChange(text);
  const int value = static_cast<int>(field.value), shift = 16 - 8 * channel;
  // Replaces the 8 bits of one channel. For green the shift is 8, so 0xFF102030 with the value 64
  // becomes 0xFF104030.
  applyInput((*curColor & ~(255 << shift)) | value << shift);
}

}  // namespace jivo::editors::ui
