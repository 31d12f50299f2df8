#pragma once

#include "openfl/display/DisplayObject.h"

namespace openfl::events {
class KeyboardEvent;
}

namespace openfl::display {

// Base class of objects that receive mouse and keyboard events: sprites, text fields and the stage.
class InteractiveObject : public DisplayObject {
 public:
  bool mouseEnabled = true;  // false: the object behind it gets the mouse events
  bool doubleClickEnabled = false;
  bool needsSoftKeyboard = false;
  bool tabEnabled = false;
  int tabIndex = -1;
  Value focusRect;

  virtual bool requestSoftKeyboard() { return false; }

  // Hit test for the mouse: returns the object that gets the mouse events at a point of the stage (this object or a
  // descendant), or null.
  HIDDEN virtual InteractiveObject* target(const RenderTransform& parent, double px, double py);
  // Whether a click gives this object the keyboard focus.
  HIDDEN virtual bool takesFocus() const { return tabEnabled; }
  // Whether this object gets the text that the user types, not only key events.
  HIDDEN virtual bool takesText() const { return false; }
  // The object's own reactions to input, apart from its listeners. keyInput() is called after the listeners, unless one
  // of them has prevented the default. Positions are in the object's coordinates.
  HIDDEN virtual void textInput(const String&) {}
  HIDDEN virtual void keyInput(const events::KeyboardEvent&) {}
  HIDDEN virtual void mouseInput(double, double, int) {}  // x, y, clicks in a row; 0 clicks: the mouse is dragged
  HIDDEN virtual void wheelInput(int) {}
  HIDDEN virtual void focusInput(bool) {}  // true: gained the keyboard focus, false: lost it
  // Mouse cursor over this object, used while Mouse.cursor is "auto".
  HIDDEN virtual const String& hoverCursor() const;
};

}  // namespace openfl::display
