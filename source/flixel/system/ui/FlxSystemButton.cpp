/*
 * Turns mouse clicks on an icon into calls of a handler. A click first flips the toggle state, if
 * the button has one, and the setter shows that state through the button's alpha.
 */
#include "flixel/system/ui/FlxSystemButton.h"

#include "openfl/display/Bitmap.h"
#include "openfl/display/BitmapData.h"
#include "openfl/events/MouseEvent.h"

namespace flixel::system::ui {

using openfl::display::Bitmap;
using openfl::display::BitmapData;
using openfl::events::MouseEvent;

void FlxSystemButton::construct(const Ref<BitmapData>& picture, const Function& handler, bool toggles) {
  Sprite::construct();
  upHandler = handler;
  toggleMode = toggles;
  buttonMode = true;
  mouseChildren = false;
  icon_ = make<Bitmap>(picture);
  addChild(icon_);
  // Needs toggleMode to be set already: a toggle button starts dimmed, a plain one stays opaque.
  set_toggled(false);
  addEventListener(MouseEvent::CLICK, Function(this, &FlxSystemButton::clicked));
}

void FlxSystemButton::changeIcon(const Ref<BitmapData>& picture) {
  if (icon_) icon_->bitmapData = picture;
}

bool FlxSystemButton::set_toggled(bool value) {
  toggled.value = value;
  alpha = !toggleMode || value ? 1 : 0.5;
  return value;
}

void FlxSystemButton::clicked() {
  if (!enabled) return;
  // Flipped before the handler runs, so that the handler sees the new state.
  if (toggleMode) toggled = !toggled;
  if (upHandler) upHandler();
}

void FlxSystemButton::destroy() {
  removeEventListener(MouseEvent::CLICK, Function(this, &FlxSystemButton::clicked));
  if (parent) parent->removeChild(this);
  upHandler = nullptr;
}

}  // namespace flixel::system::ui
