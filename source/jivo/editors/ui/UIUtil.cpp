/*
 * Helpers that the widgets share: they attach parts to a widget, convert the mouse position and
 * run menu options from the keyboard. processShortcuts() walks through the options and their
 * submenus, and wasJustPressed() tests each key combination. In a combination, a positive code is
 * a key that must be down, and a negative code is a key that must be up.
 */
#include "jivo/editors/ui/UIUtil.h"

#include "flixel/FlxG.h"
#include "flixel/input/keyboard/FlxKey.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/util/FlxStringUtil.h"
#include "jivo/editors/ui/UIContextMenu.h"
#include "jivo/editors/ui/UISprite.h"
#include "jivo/editors/ui/UIState.h"

namespace jivo::editors::ui {

using flixel::FlxG;
using flixel::FlxSprite;
using flixel::input::keyboard::FlxKey;

void UIUtil::follow(FlxSprite* spr, FlxSprite* target, double x, double y) {
  if (!spr || !target) throwNullReference();  // a script has set a widget's part to null
  auto* widget = dynamic_cast<UISprite*>(target);
  // A widget's parts go to the cameras on which the widget itself was last drawn.
  spr->cameras = widget ? widget->__lastDrawCameras : target->get_cameras();
  spr->setPosition(target->x + x, target->y + y);
  const auto &old = spr->scrollFactor.peek(), &factor = target->scrollFactor.peek();
  if (old.x != factor.x || old.y != factor.y) spr->scrollFactor->set(factor.x, factor.y);
}

UIUtil::Point UIUtil::mouseOn(UISprite* widget) {
  Ref<flixel::FlxCamera> view = widget->__lastDrawCameras[0];
  auto mouse = FlxG::mouse->getScreenPosition(view);
  Point place{mouse->x, mouse->y};
  mouse->put();
  if (!view || view->destroyed) return place;
  // Converts from the screen to the widget's coordinates. If a dialog's camera is scrolled to x =
  // -360, the mouse at 400 is at 40 in the window, given a scroll factor of 1.
  return {place.x + view->scroll.peek().x * widget->scrollFactor.peek().x,
          place.y + view->scroll.peek().y * widget->scrollFactor.peek().y};
}

bool UIUtil::isHeld(int button) {
  flixel::input::mouse::FlxMouseButton& held = *FlxG::mouse->button(button);
  // False in the frame of the press, then true up to and including the frame of the release.
  return held.justReleased || (held.pressed && !held.justPressed);
}

bool UIUtil::contextMenuOpened(UIContextMenu* contextMenu) {
  Ref<UIState> state = UIState::state;
  // A widget may still refer to a menu that was closed, so the pointer alone proves nothing; the
  // menu must also be the editor's current one.
  return contextMenu && state && state->curContextMenu.get() == contextMenu;
}

// Whether the key combination was completed in this frame. One of its keys must have changed, so that holding the keys
// doesn't repeat the action.
static bool wasJustPressed(const Array<int>& combination) {
  if (!combination) return false;
  bool changed = false;
  for (int code : combination) {
    const bool down = code > 0;
    const int key = std::abs(code);
    if ((down ? FlxG::keys->justPressed : FlxG::keys->justReleased)->check(key))
      changed = true;
    else if (FlxG::keys->pressed->check(key) != down)
      return false;
  }
  // An extra Shift blocks combinations that don't contain it, so Ctrl+Shift+S doesn't also run
  // Ctrl+S.
  return changed && (combination.contains(FlxKey::SHIFT) || !FlxG::keys->pressed->check(FlxKey::SHIFT));
}

bool UIUtil::processShortcuts(const Array<UIContextMenuOption>& options) {
  UIContextMenuOption chosen;
  int most = 0;  // number of keys in the longest combination, which wins: Ctrl+S over S
  for (const UIContextMenuOption& option : options) {
    if (!option) continue;
    if (Array<Array<int>> combinations = option.keybinds())
      for (const Array<int>& combination : combinations)
        if (wasJustPressed(combination) && combination.length() > most) {
          chosen = option;
          most = combination.length();
        }
    // A match in a submenu runs at once and ends the search, even if this level has already found
    // a longer combination. The longest one wins only within a single list; among equals, the
    // first.
    if (Array<UIContextMenuOption> childs = option.childs(); childs && processShortcuts(childs)) return true;
  }
  if (!chosen) return false;
  FlxG::sound->ignoreHeldKeys();
  if (Function onSelect = chosen.onSelect()) onSelect(chosen);
  // The shortcut counts as processed even if the option has no onSelect.
  return true;
}

String UIUtil::toUIString(int key) {
  switch (key) {
    case FlxKey::CONTROL: return "Ctrl";
    case FlxKey::DELETE: return "Del";
    case FlxKey::NUMPADPLUS: return "[+]";
    case FlxKey::NUMPADMINUS: return "[-]";
  }
  // The digit codes are consecutive, so the difference is the digit itself: "7" for the main keys,
  // "[7]" for the number pad.
  if (key >= FlxKey::ZERO && key <= FlxKey::NINE) return Value(key - FlxKey::ZERO).toString();
  if (key >= FlxKey::NUMPADZERO && key <= FlxKey::NUMPADNINE)
    return "["_s + Value(key - FlxKey::NUMPADZERO).toString() + "]"_s;
  return prettify(FlxKey::toString(key));
}

String UIUtil::prettify(const String& text) { return text ? flixel::util::FlxStringUtil::toTitleCase(text) : ""_s; }

}  // namespace jivo::editors::ui
