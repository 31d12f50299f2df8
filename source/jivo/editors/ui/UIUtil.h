// Helper functions for widgets and editors.
#pragma once

#include "flixel/FlxSprite.h"
#include "flixel/input/mouse/FlxMouseButton.h"
#include "jivo/editors/ui/UIContextMenuOption.h"

namespace jivo::editors::ui {

class UIContextMenu;
class UISprite;

class UIUtil : public Object {
 public:
  struct Point {
    double x, y;
  };
  // Places a sprite at this offset from "target", and on the same cameras.
  static void follow(flixel::FlxSprite* spr, flixel::FlxSprite* target, double x = 0, double y = 0);
  // Position of the mouse in the coordinate system of the widget's x and y.
  HIDDEN static Point mouseOn(UISprite* widget);
  // Whether a mouse button that was pressed in an earlier frame is still down, or is released in this frame. Use this
  // to detect the end of a drag. justReleased alone isn't enough: it misses a release in another window or while a
  // dialog is open, and a slow frame may already contain the next press.
  HIDDEN static bool isHeld(int button = flixel::input::mouse::FlxMouseButtonID::LEFT);
  static bool contextMenuOpened(OPTIONAL UIContextMenu* contextMenu);
  // Called once per frame with a complete menu. Selects the option whose keys were just pressed, and returns false if
  // there is none.
  static bool processShortcuts(const Array<UIContextMenuOption>& topMenuOptions);
  static String toUIString(int key);  // name of the key, as menus show it
  static String prettify(const String& text);
};

}  // namespace jivo::editors::ui
