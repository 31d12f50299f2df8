/*
 * Event data for mouse actions: position, related object, modifier keys, button, wheel and click
 * count. The sender calls construct() and then sets the stage position itself, as that isn't among
 * the parameters.
 */
#pragma once

#include "openfl/events/Event.h"

namespace openfl::display {
// Only declared here; MouseEvent.cpp includes the full class.
class InteractiveObject;
}

namespace openfl::events {

class MouseEvent : public Event {
 public:
  static inline const String CLICK = "click";
  static inline const String DOUBLE_CLICK = "doubleClick";
  static inline const String MIDDLE_CLICK = "middleClick";
  static inline const String MIDDLE_MOUSE_DOWN = "middleMouseDown";
  static inline const String MIDDLE_MOUSE_UP = "middleMouseUp";
  static inline const String MOUSE_DOWN = "mouseDown";
  static inline const String MOUSE_MOVE = "mouseMove";
  static inline const String MOUSE_OUT = "mouseOut";
  static inline const String MOUSE_OVER = "mouseOver";
  static inline const String MOUSE_UP = "mouseUp";
  static inline const String MOUSE_WHEEL = "mouseWheel";
  static inline const String RELEASE_OUTSIDE = "releaseOutside";
  static inline const String RIGHT_CLICK = "rightClick";
  static inline const String RIGHT_MOUSE_DOWN = "rightMouseDown";
  static inline const String RIGHT_MOUSE_UP = "rightMouseUp";
  static inline const String ROLL_OUT = "rollOut";
  static inline const String ROLL_OVER = "rollOver";

  double localX = 0;
  double localY = 0;
  // Not set by construct(): stays 0 until the sender assigns it. clone() copies it.
  double stageX = 0;
  double stageY = 0;
  Ref<display::InteractiveObject> relatedObject;
  bool ctrlKey = false;
  bool altKey = false;
  bool shiftKey = false;
  // Gets the same value as ctrlKey in construct().
  bool controlKey = false;
  bool commandKey = false;
  bool buttonDown = false;
  int delta = 0;  // rotation of the mouse wheel; positive: up
  int clickCount = 0;

  // Unlike the keyboard, focus and progress events, it bubbles unless the caller says otherwise.
  // Note that commandKey comes after delta, not next to the other modifier keys.
  void construct(const String& type, bool bubbles = true, bool cancelable = false, double localX = 0, double localY = 0,
                 const Ref<display::InteractiveObject>& relatedObject = nullptr, bool ctrlKey = false,
                 bool altKey = false, bool shiftKey = false, bool buttonDown = false, int delta = 0,
                 bool commandKey = false, int clickCount = 0);
  Ref<Event> clone() override;
  // Does nothing; calls to it are accepted but have no effect.
  void updateAfterEvent() {}
  String toString() override;
};

}  // namespace openfl::events
