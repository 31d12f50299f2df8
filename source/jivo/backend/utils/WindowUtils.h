// The window's title, to which screens add text, and protection of unsaved changes: the first attempt to close the
// window is cancelled while preventClosing is true.
#pragma once

#include "runtime/runtime.h"

namespace flixel {
class FlxSubState;
}

namespace jivo::backend::utils {

class WindowUtils : public Object {
 public:
  static inline bool preventClosing = true;
  static inline bool __triedClosing = false;
  static inline Function onClosing;  // called at each attempt to close the window
  // The sub-state that asks whether to close, if there is one. Closing the window again means "yes" only while this
  // sub-state is open.
  HIDDEN static inline Ref<flixel::FlxSubState> question;

  STATIC_PROPERTY(String, winTitle);
  STATIC_PROPERTY(String, prefix);
  STATIC_PROPERTY(String, suffix);
  STATIC_PROPERTY(String, endfix);  // another name for suffix
  static String get_winTitle() { return winTitle_; }
  static String set_winTitle(const String& value);
  static String get_prefix() { return prefix_; }
  static String set_prefix(const String& value);
  static String get_suffix() { return suffix_; }
  static String set_suffix(const String& value);
  static String get_endfix() { return suffix_; }
  static String set_endfix(const String& value) { return set_suffix(value); }

  static void init();
  static void resetTitle();
  static void resetAffixes();
  static void updateTitle();
  static void resetClosing() { __triedClosing = false; }

 private:
  static inline String winTitle_;
  static inline String prefix_ = "";
  static inline String suffix_ = "";
};

}  // namespace jivo::backend::utils
