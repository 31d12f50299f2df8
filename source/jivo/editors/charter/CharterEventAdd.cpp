#include "jivo/editors/charter/CharterEventAdd.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterEventScreen.h"
#include "jivo/editors/ui/UIUtil.h"

namespace jivo::editors::charter {

void CharterEventAdd::construct() {
  UISliceSprite::construct(0, 0, 100, 2 * kEventHalfHeight, "editors/charter/event-spr-add"_s);
  text = make<ui::UIText>(0, 0, 0, ""_s);
  members.push(text);
  cursor = "button"_s;
}

void CharterEventAdd::updatePos(double step) {
  curCharterEvent = nullptr;
  this->step = step;
  y = step * kSquare - bHeight / 2.0;
  text->text = "Add event"_s;
  framesOffset = 0;
  bWidth = 37 + static_cast<int>(std::ceil(text->width));
  x = -bWidth;
}

void CharterEventAdd::updateEdit(const Ref<CharterEvent>& event) {
  curCharterEvent = event;
  y = event->y;
  text->text = "Edit"_s;
  framesOffset = 9;
  bWidth = 27 + static_cast<int>(std::ceil(text->width)) + event->bWidth;
  x = -bWidth;
}

void CharterEventAdd::update(double elapsed) {
  if (!ui::UIUtil::isHeld()) pressedHere_ = false;
  UISliceSprite::update(elapsed);
  ui::UIUtil::follow(text, this, 20, (bHeight - text->height) / 2);
  alpha = sprAlpha * 0.75;
  text->alpha = sprAlpha;
}

// The hit box is the whole column, because the button is drawn at the nearest row, which may not be under the mouse.
void CharterEventAdd::updateButton() {
  const Ref<Charter> editor = Charter::instance;
  if (!editor || incorporeal) return;
  __rect->set(x, 0, bWidth, kSquare * editor->__endStep);
  editor->updateRectButtonHandler(this, __rect, Function(this, &CharterEventAdd::onHovered));
}

// Opens the dialog after a click. A release alone isn't a click, because a drag of notes may also end over this button.
void CharterEventAdd::onHovered() {
  UISliceSprite::onHovered();
  const auto& mouse = flixel::FlxG::mouse;
  if (mouse->justPressed) pressedHere_ = !Charter::instance->subState;  // while a menu is open, a click only closes it
  if (mouse->justReleased && std::exchange(pressedHere_, false))
    Charter::instance->openSubState(make<CharterEventScreen>(step, curCharterEvent));
}

}  // namespace jivo::editors::charter
