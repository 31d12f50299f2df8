#pragma once

#include "runtime/runtime.h"

namespace openfl::ui {

struct MouseCursor : Abstract {
  static inline const String ARROW = "arrow";
  static inline const String AUTO = "auto";
  static inline const String BUTTON = "button";
  static inline const String HAND = "hand";
  static inline const String IBEAM = "ibeam";
};

class Mouse : public Object {
 public:
  static constexpr bool supportsCursor = true;
  static constexpr bool supportsNativeCursor = true;

  // Writing the same value again must stay cheap, because editors set the cursor in every frame.
  STATIC_PROPERTY(String, cursor);
  static String get_cursor() { return cursor_; }
  static String set_cursor(const String& value);
  static void hide();
  static void show();

  // Cursor for the object under the pointer; shown while "cursor" is AUTO.
  HIDDEN static void hover(const String& cursor);

 private:
  static void apply();
  static inline String cursor_ = "auto";
  static inline String hovered_ = "arrow";
  static inline bool hidden_ = false;
};

}  // namespace openfl::ui
