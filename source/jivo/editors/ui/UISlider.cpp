/*
 * Lets the user choose a number by dragging a knob or typing it. Values and knob positions are
 * converted into each other by __calcProgress() and __calcValue(), which walk through the
 * segments. A value from code or from the field goes through set_value(), while drag() starts from
 * the position and stores the value directly. update() lets the drawn position glide towards
 * __barProgress and lines up the parts with the track.
 */
#include "jivo/editors/ui/UISlider.h"

#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/math/FlxMath.h"
#include "flixel/util/FlxColor.h"
#include "flixel/util/FlxSpriteUtil.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/editors/ui/UINumericStepper.h"
#include "jivo/editors/ui/UIUtil.h"
#include "openfl/geom/ColorTransform.h"
#include "openfl/text/TextField.h"
#include "runtime/StringTools.h"

namespace jivo::editors::ui {

using flixel::FlxG;
using flixel::math::FlxMath;
using flixel::util::FlxColor;
using flixel::util::FlxSpriteUtil;

namespace {

constexpr int kFill = 0xff67009b, kHoveredFill = 0xff7f00bf;
// Positions and colours approach their new values smoothly: by this share of the remaining difference in each frame.
constexpr double kMove = 4 / 9.0, kFade = 1 / 14.0;

// Omits the 0 before the point, because there is little room.
String brief(double value) {
  const String text = Value(value).toString();
  if (StringTools::startsWith(text, "0.")) return text.substring(1);
  return StringTools::startsWith(text, "-0.") ? "-"_s + text.substring(2) : text;
}

}  // namespace

void UISlider::construct(double x, double y, Null<int> width, double value, const Array<SliderSegment>& segments,
                         bool centered) {
  if (!segments || !segments.length()) throwError("A slider needs at least one segment.");
  this->segments = segments;
  if (width) barWidth = *width;
  progressCentered = centered;
  UISprite::construct(x, y);
  // The last argument asks for a graphic of its own, so that the drawing below doesn't show up in
  // other sprites of the same size and colour.
  makeGraphic(barWidth, 12, 0, true);
  FlxSpriteUtil::drawRoundRect(this, 0, 0, barWidth, 12, 8, 6, 0xffc0c0c0);
  FlxSpriteUtil::drawRoundRect(this, 1, 1, barWidth - 2, 10, 8, 5, 0xff140013);
  cursor = "button";

  members.push(progressbar = make<UISprite>());
  progressbar->makeGraphic(barWidth, 8, 0, true);
  FlxSpriteUtil::drawRoundRect(progressbar, 2, 0, barWidth - 4, 8, 8, 2);
  // Scaling starts at the left edge, so a negative scale in update() fills to the left of the
  // middle.
  progressbar->origin->x = 0;
  progressbar->colorTransform->color = kFill;
  // Runs set_value() while valueStepper is still null, which is why that method checks for it.
  this->value = value;
  visualProgress = __barProgress;

  const double first = segments[0].start(), last = segments[segments.length() - 1].end();
  members.push(startText = make<UIText>(x, y, 0, brief(first)));
  members.push(endText = make<UIText>(x + barWidth + 8, y, 0, brief(last)));
  for (Ref<UISprite>* knob : {&selectableBar, &selectableBarHighlight}) {
    members.push(*knob = make<UISprite>(x, y, backend::assets::Paths::image("editors/ui/slider")));
    (*knob)->antialiasing = true;
    (*knob)->cursor = "button";
  }
  selectableBarHighlight->colorTransform->color = FlxColor::WHITE;
  selectableBarHighlight->alpha = 0;
  members.push(selectableHitbox = make<UISprite>(x, y));
  selectableHitbox->makeSolid(barWidth, 18);
  selectableHitbox->cursor = "button";
  // Transparent instead of invisible: drawMembers() skips invisible members, and a widget that was
  // never drawn has no cameras for the hit test.
  selectableHitbox->alpha = 0;

  valueStepper = make<UINumericStepper>(x - 128, y, value, 0.01, 2, first, last, 0, 16);
  valueStepper->antialiasing = valueStepper->label->antialiasing = true;
  valueStepper->onChange = Function(this, &UISlider::typed);
  members.push(valueStepper);
}

void UISlider::typed(const String& text) {
  valueStepper->__onChange(text);
  value = valueStepper->value.get();
  visualProgress = __barProgress;
}

double UISlider::__calcProgress(double value) {
  if (value >= segments[segments.length() - 1].end()) return 1;
  if (value <= segments[0].start()) return 0;
  double left = 0;
  for (const SliderSegment& segment : segments) {
    // With segments 0.25 to 1 and 1 to 2, each of size 0.5, the value 1.5 gives 0.5 + 0.5 * 0.5 =
    // 0.75. A value on a shared border counts to the earlier segment.
    if (value >= segment.start() && value <= segment.end())
      return left + FlxMath::remapToRange(value, segment.start(), segment.end(), 0, 1) * segment.size();
    left += segment.size();
  }
  // Reached if the value lies in a gap between two segments.
  return -1;
}

double UISlider::__calcValue(double progress) {
  double left = 0;
  for (const SliderSegment& segment : segments) {
    // For 0.75 the first segment is passed and the second gives (0.75 - 0.5) / 0.5 = 0.5, hence
    // 1.5. A segment of size 0 is never chosen, so the division can't be by 0.
    if (left + segment.size() > progress)
      return FlxMath::remapToRange((progress - left) / segment.size(), 0, 1, segment.start(), segment.end());
    left += segment.size();
  }
  return segments[segments.length() - 1].end();
}

double UISlider::set_value(double next) {
  __barProgress = __calcProgress(next);
  // Runs before the new value is stored, so a callback has to use its argument.
  if (onChange) onChange(next);
  if (valueStepper) {
    // Code may set a value outside of the slider's range. The field has to show it, too.
    valueStepper->min = std::min(segments[0].start(), next);
    valueStepper->max = std::max(segments[segments.length() - 1].end(), next);
    // The limits must be set first, because the field clamps to them.
    valueStepper->value = next;
  }
  return value.value = next;
}

void UISlider::drag() {
  const double progress = std::clamp((UIUtil::mouseOn(this).x - x) / barWidth, 0.0, 1.0);
  if (progress == std::exchange(__barProgress, progress)) return;
  value.value = __calcValue(progress);
  if (onChange) onChange(value.get());
  valueStepper->value = value;
}

void UISlider::place(const Ref<flixel::FlxSprite>& part, double x) {
  UIUtil::follow(part, this, x, (height - part->height) * 0.5);
}

void UISlider::update(double elapsed) {
  const bool on = selectableHitbox->hovered;
  place(selectableHitbox, 0);
  UINumericStepper& field = *valueStepper;
  __stepperWidth = field.label->text.get().isEmpty() ? 25 : static_cast<int>(field.label->textField->width) + 12;
  field.bWidth = static_cast<int>(field.bWidth + (__stepperWidth - field.bWidth) * kMove);
  // The field's right edge stays 4 pixels left of the start text, so it grows to the left.
  UIUtil::follow(&field, this, -startText->width - 14 - field.bWidth, (height - field.bHeight) * 0.5);

  if (on && FlxG::mouse->pressed && selectableHitbox->ownsPress()) drag();
  visualProgress += (__barProgress - visualProgress) * kMove;
  const double middle = progressCentered ? 0.5 : 0;
  place(progressbar, barWidth * middle);
  // When centred, a position of 0.75 gives 0.25 and fills a quarter to the right; 0.25 gives -0.25
  // and fills to the left.
  progressbar->scale->x = std::clamp(visualProgress - middle, -1.0, 1.0);
  auto& colors = *progressbar->colorTransform;
  colors.color = FlxColor::interpolate(colors.color, on ? kHoveredFill : kFill, kFade);

  place(selectableBar, visualProgress * barWidth - selectableBar->width * 0.5);
  UIUtil::follow(selectableBarHighlight, selectableBar);
  selectableBarHighlight->alpha += ((on ? 0.1 : 0) - selectableBarHighlight->alpha) * kFade;
  place(startText, -startText->width - 10);
  place(endText, barWidth + 10);
  // Comes last, so that the members report to the hit test at the positions set above.
  UISprite::update(elapsed);
}

}  // namespace jivo::editors::ui
