// Keeps unsaved work from being lost: while an editor has some, closing the window and leaving the editor lead to a
// question first. Editors say every frame whether there is any, and in create where to go and how to save. What was
// entered in an open dialog counts, too, until that is saved or closed.
#pragma once

#include "runtime/runtime.h"

namespace flixel {
class FlxSubState;
}

namespace jivo::editors {

class SaveWarning : public Object {
 public:
  STATIC_PROPERTY(bool, showWarning);
  static inline Ref<Class> selectionClass;  // the screen to go back to
  static inline Function saveFunc;
  static inline Function warningFunc;  // (closingWindow), for screens that ask in their own way

  // While "Save & Exit" saves: the same once more, for a screen that must ask something first.
  HIDDEN static inline Function retrySave;

  static void init();
  static void reset();
  static void triggerWarning(bool closingWindow = false);
  // Opens a question over all that is open, which stands still until it is answered.
  HIDDEN static void ask(const Ref<flixel::FlxSubState>& question, bool closingWindow);
  // The answers to it.
  HIDDEN static void leave(bool closingWindow);
  HIDDEN static void saveAndLeave(bool closingWindow);
  // "Save & Close" of all that are open, from the innermost one. False where one has to stay.
  HIDDEN static bool finishDialogs();

  static bool get_showWarning() { return showWarning_; }
  static bool set_showWarning(bool value);
  HIDDEN static void updateGuard();  // a dialog was changed or closed

 private:
  static inline bool showWarning_ = false;
};

}  // namespace jivo::editors
