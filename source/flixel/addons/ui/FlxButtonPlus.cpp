/*
 * Builds mouse-driven widgets from sprites and texts: a button with two looks, an invisible click
 * area and a slider tied to a member of an object. They poll the mouse in update() and do nothing
 * while there is no mouse. The button keeps one status, from which show() picks the visible sprite
 * and text and update() picks the callback. The slider passes data both ways: while held, the
 * pointer sets relativePos, which writes the member; otherwise the member is read back through
 * varString.
 */
#include "flixel/addons/ui/FlxButtonPlus.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/util/FlxGradient.h"
#include "openfl/display/BitmapData.h"
#include "runtime/Reflect.h"

namespace flixel::addons::ui {

void FlxButtonPlus::construct(double x, double y, const Function& callback, const String& label, int width,
                              int height) {
  FlxTypedSpriteGroup::construct(x, y);
  onClickCallback = callback;
  // paint() leaves a border of one pixel on each side, so a side of 3 is the smallest that still
  // has a pixel of gradient.
  wide_ = std::clamp(width, 3, 4096);
  high_ = std::clamp(height, 3, 4096);
  buttonNormal = make<FlxSprite>();
  buttonHighlight = make<FlxSprite>();
  paint(buttonNormal, offColor);
  paint(buttonHighlight, onColor);
  add(buttonNormal);
  add(buttonHighlight);
  if (label) {
    auto write = [&] {
      auto made = make<FlxText>(0.0, (high_ - 14) / 2.0, wide_, label);
      made->setFormat(nullptr, 8, -1, "center", FlxTextBorderStyle::SHADOW, 0);
      add(made);
      return made;
    };
    textNormal = write();
    textHighlight = write();
  }
  show(NORMAL);
  scrollFactor->set();
}

void FlxButtonPlus::destroy() {
  onClickCallback = enterCallback = leaveCallback = nullptr;
  buttonNormal = buttonHighlight = nullptr;
  textNormal = textHighlight = nullptr;
  FlxTypedSpriteGroup::destroy();
}

void FlxButtonPlus::paint(const Ref<FlxSprite>& button, const Array<int>& colors) {
  // The last argument asks for a bitmap of its own; a cached one could be shared with other
  // sprites, and the gradient would be drawn into those too. A button of 100 x 20 gets a gradient
  // of 98 x 18 at (1, 1).
  button->makeGraphic(wide_, high_, borderColor, true);
  util::FlxGradient::overlayGradientOnFlxSprite(button, wide_ - 2, high_ - 2, colors, 1, 1);
}

void FlxButtonPlus::updateInactiveButtonColors(const Array<int>& colors) { paint(buttonNormal, offColor = colors); }
void FlxButtonPlus::updateActiveButtonColors(const Array<int>& colors) { paint(buttonHighlight, onColor = colors); }

// Swaps the sprites inside the inner group, so a new one takes over the old one's place in the
// drawing order and the texts stay on top. A null argument keeps the current sprite. show() runs
// at the end because a new sprite has its own visibility.
void FlxButtonPlus::loadButtonGraphic(const Ref<FlxSprite>& normal, const Ref<FlxSprite>& highlight) {
  for (auto [old, next] : {std::pair(&buttonNormal, normal), std::pair(&buttonHighlight, highlight)}) {
    if (!next) continue;
    next->setPosition();
    group->replace(*old, next);
    next->setPosition(x, y);
    *old = next;
  }
  show(status_);
}

String FlxButtonPlus::set_text(const String& value) {
  for (const Ref<FlxText>& label : {textNormal, textHighlight})
    if (label) label->text = value;
  return value;
}

// HIGHLIGHT and PRESSED look the same; the difference matters just to update(), which needs
// PRESSED to recognise a click.
void FlxButtonPlus::show(int status) {
  status_ = status;
  const bool lit = status != NORMAL;
  buttonNormal->visible = !lit;
  buttonHighlight->visible = lit;
  if (textNormal) textNormal->visible = !lit;
  if (textHighlight) textHighlight->visible = lit;
}

// A click needs a press and a release over the button. Leaving it while pressed goes back to
// NORMAL, which cancels the click, and a press that began elsewhere enters as HIGHLIGHT, so its
// release doesn't click either. While the mouse is held over the button, no branch applies and
// PRESSED stays.
void FlxButtonPlus::update(double elapsed) {
  FlxTypedSpriteGroup::update(elapsed);
  if (!FlxG::mouse || !visible || !buttonNormal) return;
  // buttonNormal gives the area for both looks, even while it is hidden.
  const bool over = FlxG::mouse->overlaps(buttonNormal, get_camera());
  const int before = status_;
  if (!over)
    show(NORMAL);
  else if (FlxG::mouse->get_justPressed())
    show(PRESSED);
  else if (before == NORMAL || FlxG::mouse->get_justReleased())
    show(HIGHLIGHT);
  // Callbacks last: they may destroy the button.
  if (before == NORMAL && over && enterCallback)
    enterCallback();
  else if (before != NORMAL && !over && leaveCallback)
    leaveCallback();
  else if (before == PRESSED && over && FlxG::mouse->get_justReleased() && onClickCallback)
    onClickCallback();
}

void FlxClickArea::construct(double x, double y, double width, double height, const Function& newOnUp) {
  FlxObject::construct(x, y, width, height);
  onUp = newOnUp;
  scrollFactor->set();
}

void FlxClickArea::destroy() {
  onUp = nullptr;
  FlxObject::destroy();
}

void FlxClickArea::update(double elapsed) {
  FlxObject::update(elapsed);
  if (!FlxG::mouse) return;
  const bool over = FlxG::mouse->overlaps(Ref<FlxBasic>(this), get_camera());
  if (FlxG::mouse->get_justPressed()) pressed_ = over;
  // The exchange comes before the test of "over", so a release outside the area also forgets the
  // press.
  if (FlxG::mouse->get_justReleased() && std::exchange(pressed_, false) && over && onUp) onUp();
}

void FlxSlider::construct(const Value& object, const String& newVar, double x, double y, double min, double max,
                          int width, int height, int thickness, int color, int handleColor) {
  FlxTypedSpriteGroup::construct(x, y);
  object_ = object;
  minValue = min;
  maxValue = max;
  value = min;
  // A range of 100 shows no decimals, a range of 10 shows one and a range of 1 shows two.
  decimals = max - min > 10 ? 0 : max - min > 1 ? 1 : 2;
  body = make<FlxSprite>(0.0, 18.0 + (height - thickness) / 2.0);
  body->makeGraphic(std::clamp(width, 1, 4096), std::clamp(thickness, 1, 256), color);
  handle = make<FlxSprite>(0.0, 18.0);
  handle->makeGraphic(std::max(thickness, 3), std::clamp(height, 1, 256), handleColor);
  auto label = [&](double left, double top, const char* align) {
    auto made = make<FlxText>(left, top, width, "");
    made->setFormat(nullptr, 8, color, align);
    return made;
  };
  nameLabel = label(0, 0, "center");
  valueLabel = label(0, height + 20, "center");
  minLabel = label(0, height + 20, "left");
  maxLabel = label(0, height + 20, "right");
  for (const Ref<FlxSprite>& part :
       std::initializer_list<Ref<FlxSprite>>{body, handle, nameLabel, valueLabel, minLabel, maxLabel})
    add(part);
  scrollFactor->set();
  // Runs set_varString(), which replaces the minimum with the member's present value, if it has
  // one.
  varString = newVar;
  setTexts(newVar);
}

void FlxSlider::destroy() {
  callback = nullptr;
  object_ = Value();
  body = handle = nullptr;
  nameLabel = valueLabel = minLabel = maxLabel = nullptr;
  FlxTypedSpriteGroup::destroy();
}

void FlxSlider::setTexts(const String& name, bool shown, const String& min, const String& max, int size) {
  nameLabel->text = name ? name : ""_s;
  minLabel->text = min ? min : Value(minValue).toString();
  maxLabel->text = max ? max : Value(maxValue).toString();
  valueLabel->visible = shown;
  for (const Ref<FlxText>& label : {nameLabel, valueLabel, minLabel, maxLabel}) label->size = size;
  show();
}

String FlxSlider::set_varString(const String& name) {
  varString_ = name;
  if (name && !object_.isNull()) {
    // A null member leaves the last value in place. The value isn't clamped: with a range of 0 to
    // 10 and a member of 15, the label shows 15 while show() keeps the handle at the right end.
    const Value now = Reflect::getProperty(object_, name);
    if (!now.isNull()) value = now.to<double>();
  }
  show();
  return name;
}

double FlxSlider::set_relativePos(double place) {
  value = minValue + std::clamp(place, 0.0, 1.0) * (maxValue - minValue);
  if (setVariable && varString_ && !object_.isNull()) Reflect::setProperty(object_, varString_, value);
  show();
  return place;
}

void FlxSlider::show() {
  if (!handle) return;
  const double place = std::clamp(get_relativePos(), 0.0, 1.0), unit = std::pow(10, decimals);
  // The handle's own width is taken off the track so that it doesn't stick out: with a track of
  // 100 and a handle of 3, the middle is at 48.5.
  handle->x = body->x + place * (body->width - handle->width);
  if (valueLabel) valueLabel->text = Value(std::round(value * unit) / unit).toString();
}

void FlxSlider::update(double elapsed) {
  FlxTypedSpriteGroup::update(elapsed);
  if (!FlxG::mouse || !body) return;
  const bool over = FlxG::mouse->overlaps(body, get_camera()) || FlxG::mouse->overlaps(handle, get_camera());
  // Whether the slider is held is decided at the moment of the press, so a drag goes on when the
  // pointer leaves the track.
  if (FlxG::mouse->get_justPressed()) held_ = over;
  held_ = held_ && FlxG::mouse->get_pressed();
  alpha = over && !held_ ? hoverAlpha : 1;
  if (!held_) {
    // Other code may have changed the variable: the setter of varString reads it again.
    if (varString_) varString = varString_;
    return;
  }
  Ref<FlxBasePoint> at = FlxG::mouse->getScreenPosition(get_camera()),
                    left = body->getScreenPosition(nullptr, get_camera());
  // With the track's left edge at 50 and a width of 100, a pointer at 75 gives 0.25.
  const double place = std::clamp((at->x - left->x) / std::max<double>(body->width, 1), 0.0, 1.0);
  at->put();
  left->put();
  // Assigned before the callback, which therefore finds value and the member up to date. The
  // callback runs in each frame of the drag, even if the pointer rests.
  relativePos = place;
  if (callback) callback(place);
}

}  // namespace flixel::addons::ui
