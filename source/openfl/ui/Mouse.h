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

class HIDDEN Mouse : public Object {
 public:
  static constexpr bool supportsCursor = true;
  static constexpr bool supportsNativeCursor = true;

  // Cheap when nothing changes: it is set in every frame.
  STATIC_PROPERTY(String, cursor);
  static String get_cursor() { return cursor_; }
  static String set_cursor(const String& value);
  static void hide();
  static void show();

 private:
  static inline String cursor_ = "auto";
};

}  // namespace openfl::ui
