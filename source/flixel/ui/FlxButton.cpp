/*
 * Runs a clickable button with an optional label sprite. In each update, updateButton() compares
 * the mouse with the button's area and calls at most one handler, which sets the status and then
 * fires that handler's event. Setting the status selects the animation and adjusts the label's
 * position and alpha, so the status is the index that links the sheet's frames, labelOffsets and
 * labelAlphas. The label belongs to no group: the button itself places, updates and draws it.
 */
#include "flixel/ui/FlxButton.h"

#include <cmath>

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/util/FlxColor.h"
#include "openfl/display/BitmapData.h"
#include "openfl/geom/Rectangle.h"

namespace flixel::ui {

using input::mouse::FlxMouseButton;
using text::FlxText;

void FlxButtonEvent::fire() {
  if (sound) sound->play(true);
  // Works on a copy, so the function stays alive if the call clears or replaces the callback.
  if (Function call = callback) call();
}

void FlxButtonEvent::destroy() {
  callback = nullptr;
  sound = nullptr;
}

// Sheet of the default button, drawn here so that it needs no asset: one frame for each state, from top to bottom.
static Ref<openfl::display::BitmapData> plainButton() {
  constexpr int width = 80, height = 20;
  static constexpr uint32_t edges[] = {0xff5a6478, 0xff8c9ab4, 0xff3c4456, 0xff787878};
  static constexpr uint32_t faces[] = {0xffd2d8e4, 0xfff0f4fc, 0xffaab4c8, 0xffb4b4b4};
  auto picture = make<openfl::display::BitmapData>(width, height * 4, true, 0);
  auto fill = [&](int x, int y, int w, int h, uint32_t color) {
    picture->fillRect(make<openfl::geom::Rectangle>(x, y, w, h), static_cast<int>(color));
  };
  for (int state = 0; state < 4; ++state) {
    // State 2 takes the rows 40 to 59, which matches the frames of 80 by 20 that construct() cuts
    // from the sheet.
    int top = state * height;
    fill(1, top, width - 2, height, edges[state]);  // the corners are cut off
    fill(0, top + 1, width, height - 2, edges[state]);
    fill(1, top + 1, width - 2, height - 2, faces[state]);
  }
  return picture;
}

void FlxTypedButton::construct(double x, double y, const Function& onClick) {
  labelOffsets = Array<Ref<FlxBasePoint>>::make();
  // One offset for each status; the entry at index 2 moves the label down by one pixel.
  for (int down : {0, 0, 1, 0}) labelOffsets.push(make<FlxBasePoint>(0, down));
  onUp = make<FlxButtonEvent>(onClick);
  onDown = make<FlxButtonEvent>();
  onOver = make<FlxButtonEvent>();
  onOut = make<FlxButtonEvent>();
  input = make<flixel::input::FlxInput>();
  FlxSprite::construct(x, y);
  loadGraphic(Value(plainButton()), true, 80, 20, false, "button");
  scrollFactor->set();
  // Must follow loadGraphic(), because graphicLoaded() adds the animations that this plays.
  set_status(FlxButtonState::NORMAL);
}

void FlxTypedButton::destroy() {
  if (label) label->destroy();
  label.value = nullptr;
  for (auto* event : {&onUp, &onDown, &onOver, &onOut})
    if (*event) (*event)->destroy();
  labelOffsets = nullptr;
  pressedAt_ = nullptr;
  FlxSprite::destroy();
}

// Adds an animation for each state. If the sheet has fewer frames than there are states, the remaining states show its
// last frame.
void FlxTypedButton::graphicLoaded() {
  FlxSprite::graphicLoaded();
  // With three frames, state 3 shows frame 2. With no frames, the inner maximum gives 0 and not
  // -1.
  for (int state = 0; state < statusAnimations.length(); ++state)
    animation->add(statusAnimations[state], {std::min(state, std::max(numFrames - 1, 0))});
}

void FlxTypedButton::update(double elapsed) {
  FlxSprite::update(elapsed);
  if (!visible || status == FlxButtonState::DISABLED) return;
  updateButton();
  input->update();
  // Tested only after updateButton(), because a callback in there may have destroyed the button
  // and so cleared the label.
  if (label) {
    updateLabelPosition();
    label->update(elapsed);
  }
}

bool FlxTypedButton::mouseIsOver() {
  for (const Ref<FlxCamera>& camera : get_cameras()) {
    if (!camera) continue;
    Ref<FlxBasePoint> point = FlxG::mouse->getWorldPosition(camera);
    bool over = overlapsPoint(point, true, camera);
    // The point goes back to the pool before either way out of the loop.
    point->put();
    if (over) return true;
  }
  return false;
}

void FlxTypedButton::updateButton() {
  if (!FlxG::mouse || !FlxG::mouse->enabled) return;
  bool over = mouseIsOver(), justDown = false, up = false, held = false;
  for (int ID : mouseButtons) {
    const Ref<FlxMouseButton>& button = FlxG::mouse->button(ID);
    justDown |= button->get_justPressed();
    up |= button->get_justReleased();
    held |= button->get_pressed();
  }
  // Dragging farther than maxInputMovement from the place of the press counts as leaving the
  // button, even if the mouse is still over it.
  if (status == FlxButtonState::PRESSED && pressedAt_) {
    double way = std::hypot(FlxG::mouse->screenX - pressedAt_->x, FlxG::mouse->screenY - pressedAt_->y);
    if (way > maxInputMovement) over = false;
  }
  // A press must normally begin over the button. With allowSwiping, a mouse button that is already
  // held also presses it on sliding in.
  if (over && status != FlxButtonState::PRESSED &&
      (justDown || (allowSwiping && held && status == FlxButtonState::NORMAL)))
    return onDownHandler();
  // A release counts as a click only if the button was pressed before. A release outside ends in
  // onOutHandler() and doesn't fire onUp.
  if (over && up && status == FlxButtonState::PRESSED) return onUpHandler();
  if (over && status == FlxButtonState::NORMAL) return onOverHandler();
  if (!over && status != FlxButtonState::NORMAL) onOutHandler();
}

// These handlers change the button's state before they call the callback, because the callback may destroy the button.

void FlxTypedButton::onUpHandler() {
  status = FlxButtonState::HIGHLIGHT;
  input->release();
  pressedAt_ = nullptr;
  // The temporary Ref keeps the event alive while it fires, even if the callback replaces onUp.
  Ref<FlxButtonEvent>(onUp)->fire();
}

void FlxTypedButton::onDownHandler() {
  status = FlxButtonState::PRESSED;
  input->press();
  // Kept in screen coordinates, like the position it is compared with in updateButton(), so a
  // scrolling camera doesn't count as movement.
  pressedAt_ = make<FlxBasePoint>(FlxG::mouse->screenX, FlxG::mouse->screenY);
  Ref<FlxButtonEvent>(onDown)->fire();
}

void FlxTypedButton::onOverHandler() {
  status = FlxButtonState::HIGHLIGHT;
  Ref<FlxButtonEvent>(onOver)->fire();
}

void FlxTypedButton::onOutHandler() {
  status = FlxButtonState::NORMAL;
  input->release();
  pressedAt_ = nullptr;
  Ref<FlxButtonEvent>(onOut)->fire();
}

void FlxTypedButton::draw() {
  FlxSprite::draw();
  if (!label || !label->visible) return;
  label->cameras = cameras;
  label->draw();
}

Ref<FlxSprite> FlxTypedButton::set_label(const Ref<FlxSprite>& value) {
  // A label may itself be a button with a label. The whole chain is searched, because a circle
  // would make update() and draw() call each other without end.
  for (Ref<FlxTypedButton> inner = value.as<FlxTypedButton>(); inner; inner = inner->label.value.as<FlxTypedButton>())
    if (inner.get() == this) throwError("A button can't be its own label");
  // Stored first, because the two update methods below read the label from here. The previous
  // label is not destroyed.
  label.value = value;
  if (value) {
    value->scrollFactor->copyFrom(scrollFactor);
    updateLabelPosition();
    updateLabelAlpha();
  }
  return value;
}

int FlxTypedButton::set_status(int value) {
  status.value = value;
  animation->play(statusAnimations[value]);
  updateLabelPosition();
  updateLabelAlpha();
  return value;
}

void FlxTypedButton::updateLabelPosition() {
  if (!label) return;
  Ref<FlxBasePoint> offset = labelOffsets[status];
  // Centres the label: one of 40 by 10 on a button of 80 by 20 is placed at (20, 5) from the
  // button's corner, plus the offset for the status.
  label->setPosition(x + (width - label->width) / 2 + offset->x, y + (height - label->height) / 2 + offset->y);
}

void FlxTypedButton::updateLabelAlpha() {
  // A status without an entry in labelAlphas leaves the label's alpha unchanged. Otherwise the two
  // are multiplied: 0.5 with an entry of 0.8 gives 0.4.
  if (label && labelAlphas.length() > status) label->alpha = alpha * labelAlphas[status];
}

double FlxTypedButton::set_alpha(double value) {
  // The base class stores the alpha first, since updateLabelAlpha() multiplies by the stored one.
  FlxSprite::set_alpha(value);
  updateLabelAlpha();
  return alpha;
}

bool FlxTypedButton::set_visible(bool value) {
  if (label) label->visible = value;
  return FlxSprite::set_visible(value);
}

void FlxSpriteButton::construct(double x, double y, const Ref<FlxSprite>& newLabel, const Function& onClick) {
  FlxTypedButton::construct(x, y, onClick);
  label = newLabel;
}

Ref<FlxSpriteButton> FlxSpriteButton::createTextLabel(const String& text, const String& font, int size, int color,
                                                      const String& align) {
  // The text field is as wide as the button's frame, so "align" works across the whole button.
  Ref<FlxText> made = make<FlxText>(0.0, 0.0, frameWidth, text);
  made->setFormat(font, size, color, align);
  label = made;
  return this;
}

void FlxButton::construct(double x, double y, const String& newText, const Function& onClick) {
  FlxTypedButton::construct(x, y, onClick);
  // Without a text no label is made, and get_text() returns null.
  if (newText) text = newText;
}

String FlxButton::get_text() {
  Ref<FlxText> shown = label.value.as<FlxText>();
  return shown ? shown->get_text() : nullptr;
}

String FlxButton::set_text(const String& value) {
  // An existing text label keeps its format. A label of another kind, or none, is replaced by a
  // new text.
  if (Ref<FlxText> shown = label.value.as<FlxText>()) {
    shown->text = value;
  } else {
    Ref<FlxText> made = make<FlxText>(0.0, 0.0, frameWidth, value);
    made->setFormat(nullptr, 10, 0x333333, "center");
    label = made;
  }
  // A new text can change the label's size, so it is centred again.
  updateLabelPosition();
  return value;
}

}  // namespace flixel::ui
