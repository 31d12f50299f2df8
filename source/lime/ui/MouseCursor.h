/*
 * Names of the mouse cursor's shapes, which Window::set_cursor() translates to SDL's system
 * cursors; there, an unknown name gives the arrow.
 */
#pragma once

#include "runtime/runtime.h"

namespace lime::ui {

struct MouseCursor : Abstract {
  static inline const String ARROW = "arrow", BUTTON = "button", HAND = "hand", IBEAM = "ibeam";
  static inline const String CROSSHAIR = "crosshair", WAIT = "wait", MOVE = "move";
  static inline const String RESIZE_NS = "resize_ns", RESIZE_WE = "resize_we";
  static inline const String RESIZE_NESW = "resize_nesw", RESIZE_NWSE = "resize_nwse";
};

}  // namespace lime::ui
