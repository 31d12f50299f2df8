#pragma once

#include "openfl/display/DisplayObject.h"

namespace openfl::display {

// An object that mouse and keyboard reach. The base of sprites, the stage and text fields.
class HIDDEN InteractiveObject : public DisplayObject {
 public:
  bool mouseEnabled = true;  // false: what lies behind gets the mouse
  bool doubleClickEnabled = false;
  bool needsSoftKeyboard = false;
  bool tabEnabled = false;
  int tabIndex = -1;
  Value focusRect;

  virtual bool requestSoftKeyboard() { return false; }

  // The object, itself or one inside, that the mouse is on at a point of the stage.
  HIDDEN virtual InteractiveObject* target(const Placement& parent, double px, double py);
  // Whether a click gives it the keyboard.
  HIDDEN virtual bool takesFocus() const { return tabEnabled; }
  // What was typed while it had the keyboard.
  HIDDEN virtual void textInput(const String& text) { (void)text; }
};

}  // namespace openfl::display
