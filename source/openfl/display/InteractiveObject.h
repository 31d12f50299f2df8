#pragma once

#include "openfl/display/DisplayObject.h"

namespace openfl::events {
class KeyboardEvent;
}

namespace openfl::display {

// An object that mouse and keyboard reach. The base of sprites, the stage and text fields.
class InteractiveObject : public DisplayObject {
 public:
  bool mouseEnabled = true;  // false: what lies behind gets the mouse
  bool doubleClickEnabled = false;
  bool needsSoftKeyboard = false;
  bool tabEnabled = false;
  int tabIndex = -1;
  Value focusRect;

  virtual bool requestSoftKeyboard() { return false; }

  // The object, itself or one inside, that the mouse is on at a point of the stage.
  HIDDEN virtual InteractiveObject* target(const RenderTransform& parent, double px, double py);
  // Whether a click gives it the keyboard.
  HIDDEN virtual bool takesFocus() const { return tabEnabled; }
  // Whether it wants typed text, and not only keys.
  HIDDEN virtual bool takesText() const { return false; }
  // What it does by itself, after the listeners of an event and unless they prevented it. Positions are
  // its own.
  HIDDEN virtual void textInput(const String&) {}
  HIDDEN virtual void keyInput(const events::KeyboardEvent&) {}
  HIDDEN virtual void mouseInput(double, double, int) {}  // clicks in a row; 0: the mouse is drawn along
  HIDDEN virtual void wheelInput(int) {}
  HIDDEN virtual void focusInput(bool) {}  // got or lost the keyboard
  // The cursor above it, while nobody has set another.
  HIDDEN virtual const String& hoverCursor() const;
};

}  // namespace openfl::display
