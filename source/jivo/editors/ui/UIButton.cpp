/*
 * Draws a button with a centred text and turns mouse input into clicks. A press over the button
 * sets hasBeenPressed, and a release over it runs the callback if the flag is still set; update()
 * drops the flag once the mouse is no longer held, so that releasing elsewhere isn't a click.
 */
#include "jivo/editors/ui/UIButton.h"

#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/editors/ui/UIState.h"
#include "jivo/editors/ui/UIUtil.h"
#include "openfl/text/TextField.h"

namespace jivo::editors::ui {

using backend::assets::Paths;
using flixel::FlxG;

void UIButton::construct(double x, double y, const String& text, const Function& callback, int w, int h) {
  UISliceSprite::construct(x, y, w, h, "editors/ui/button");
  this->callback = callback;
  field = make<UIText>(x, y, w, text);
  field->alignment = "center";
  members.push(field);
  cursor = "button";
}

void UIButton::resize(int w, int h) {
  UISliceSprite::resize(w, h);
  // The field is null if resize() is called before construct() has created it.
  if (field) field->fieldWidth = w;
}

int UIButton::set_color(int value) {
  const String plain = "editors/ui/button", grey = "editors/ui/grayscale-button";
  // Ignores the alpha byte, so 0xffffffff and 0x00ffffff both count as white.
  const bool tinted = (value & 0xffffff) != 0xffffff;
  // Swaps the skin only if the button has the opposite one of these two, so frames that were set
  // by other code stay.
  if (frames && frames.get().get() == Paths::getFrames(tinted ? plain : grey).get())
    frames = Paths::getFrames(tinted ? grey : plain);
  return UISliceSprite::set_color(value);
}

void UIButton::update(double elapsed) {
  // Reduces the font size while the text has too many lines for the button.
  while (field->height > bHeight && field->size > 9 && field->textField->numLines > 1) field->size -= 1;
  UIUtil::follow(field, this, 0, (bHeight - field->height) / 2);
  if (!UIUtil::isHeld()) hasBeenPressed = false;
  if (autoAlpha) alpha = field->alpha = selectable ? 1 : 0.4;
  UISliceSprite::update(elapsed);
}

void UIButton::onHovered() {
  UISliceSprite::onHovered();
  // While a menu is open, a press only closes the menu.
  if (FlxG::mouse->justPressed) hasBeenPressed = !UIState::state->curContextMenu;
  if (FlxG::mouse->justReleased && std::exchange(hasBeenPressed, false) && shouldPress && callback) callback();
}

void UIButton::draw() {
  // Each state uses its own nine frames for the slices, so the offset is a multiple of 9. The
  // pressed look needs the mouse over the button.
  framesOffset = !hovered ? 0 : pressed ? 18 : 9;
  UISliceSprite::draw();
}

}  // namespace jivo::editors::ui
