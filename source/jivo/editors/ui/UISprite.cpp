/*
 * Handles what widgets share: updating and drawing members on the widget's cameras, reporting to
 * the screen's hit test, and keyboard focus. update() clears the hover flags and reports the
 * widget before its members, so that a member can cover it; the screen calls onHovered()
 * afterwards. drawSuper() records the cameras that the next hit test uses. Without a UIState
 * nothing is reported and nothing gets the focus.
 */
#include "jivo/editors/ui/UISprite.h"

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/system/Contain.h"
#include "jivo/editors/ui/IUIFocusable.h"
#include "jivo/editors/ui/UIState.h"

namespace jivo::editors::ui {

using flixel::DefaultCameras;
using flixel::FlxBasic;
using flixel::FlxCamera;
using flixel::FlxG;
using flixel::system::contain;

void UISprite::construct(double x, double y, const Value& graphic) { FlxSprite::construct(x, y, graphic); }

void UISprite::destroy() {
  // Otherwise the screen would go on sending key events to a destroyed widget.
  focused = false;
  FlxSprite::destroy();
  // The list is swapped for an empty one first, so a destroy() that changes "members" doesn't
  // disturb this loop.
  for (const Ref<FlxBasic>& member : std::exchange(members, Array<Ref<FlxBasic>>::make()))
    if (member) member->destroy();
}

void UISprite::update(double elapsed) {
  hovered = hoveredByChild = pressed = false;
  FlxSprite::update(elapsed);
  if (selectable) updateButton();
  __oldDefCams = FlxCamera::_defaultCameras;
  DefaultCameras own(cameras.value);
  for (const Ref<FlxBasic>& member : members)
    if (member && !member->destroyed) contain(member, "update", [&] { member->update(elapsed); });
}

void UISprite::draw() {
  drawSuper();
  drawMembers();
}

void UISprite::drawSuper() {
  FlxSprite::draw();
  // Changes the array in place, because members share it (UIUtil::follow) and are drawn next.
  Array<Ref<FlxCamera>> now = get_cameras();
  // Without cameras the list becomes empty, and the hit test finds nothing.
  const int count = now ? now.length() : 0;
  __lastDrawCameras.resize(count);
  for (int i = 0; i < count; ++i) __lastDrawCameras.set(i, now[i]);
}

void UISprite::drawMembers() {
  __oldDefCams = FlxCamera::_defaultCameras;
  DefaultCameras own(cameras.value);
  for (const Ref<FlxBasic>& member : members)
    if (member && member->exists && member->visible) contain(member, "draw", [&] { member->draw(); });
}

void UISprite::updateButton() {
  if (canBeHovered || FlxG::mouse->pressed) updateButtonHandler();
}

void UISprite::updateButtonHandler() {
  if (Ref<UIState> state = UIState::state) state->updateButtonHandler(this, Function(this, &UISprite::onHovered));
}

void UISprite::onHovered() {
  hovered = true;
  pressed = FlxG::mouse->pressed;
  if (hoverCallback) hoverCallback();
}

bool UISprite::ownsPress() const {
  Ref<UIState> state = UIState::state;
  return state && state->pressedSprite.get() == this;
}

bool UISprite::get_focused() {
  Ref<UIState> state = UIState::state;
  return state && state->currentFocus.get() == this;
}

bool UISprite::set_focused(bool value) {
  Ref<UIState> state = UIState::state;
  if (!state) return value;
  // Only the widget that has the focus may clear it, so giving it up late doesn't take it from
  // another one.
  if (!value && state->currentFocus.get() == this) state->currentFocus = nullptr;
  if (value && dynamic_cast<IUIFocusable*>(this)) state->currentFocus = this;
  return value;
}

}  // namespace jivo::editors::ui
