// What widgets and editors share.
#pragma once

#include "flixel/FlxSprite.h"
#include "flixel/input/mouse/FlxMouseButton.h"
#include "jivo/editors/ui/UIContextMenuOption.h"

namespace jivo::editors::ui {

class UIContextMenu;
class UISprite;

class UIUtil : public Object {
 public:
  struct Place {
    double x, y;
  };
  // Puts a sprite this far from another one, to be drawn where that one was.
  static void follow(flixel::FlxSprite* spr, flixel::FlxSprite* target, double x = 0, double y = 0);
  // The mouse, in the coordinates in which a widget has its place.
  HIDDEN static Place mouseOn(UISprite* widget);
  // Whether what a button of the mouse began goes on, or ends in this frame. One that is let go in another window or
  // under a question is never seen to be, and a slow frame may see the next press at once.
  HIDDEN static bool isHeld(int button = flixel::input::mouse::FlxMouseButtonID::LEFT);
  static bool contextMenuOpened(OPTIONAL UIContextMenu* contextMenu);
  // Once a frame, with the options of a whole menu: selects the one whose keys were just pressed. Whether there was
  // one.
  static bool processShortcuts(const Array<UIContextMenuOption>& topMenuOptions);
  static String toUIString(int key);  // as menus show it
  static String prettify(const String& text);
};

}  // namespace jivo::editors::ui
