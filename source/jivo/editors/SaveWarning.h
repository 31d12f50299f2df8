// Keeps unsaved work from being lost: while an editor has some, closing the window and leaving the editor lead to a
// question first. Editors say every frame whether there is any, and in create where to go and how to save.
#pragma once

#include "runtime/runtime.h"

namespace jivo::editors {

class SaveWarning : public Object {
 public:
  STATIC_PROPERTY(bool, showWarning);
  static inline Ref<Class> selectionClass;  // the screen to go back to
  static inline Function saveFunc;          // answers false when it failed
  static inline Function warningFunc;       // (closingWindow), for screens that ask in their own way

  static void init();
  static void reset();
  static void triggerWarning(bool closingWindow = false);
  // The answers to the question.
  HIDDEN static void cancel(bool closingWindow);
  HIDDEN static void leave(bool closingWindow);
  HIDDEN static void saveAndLeave(bool closingWindow);

  static bool get_showWarning() { return showWarning_; }
  static bool set_showWarning(bool value);

 private:
  static inline bool showWarning_ = false;
};

}  // namespace jivo::editors
