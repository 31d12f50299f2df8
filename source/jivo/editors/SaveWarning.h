// Asks the player before unsaved changes are lost, when the window is closed or an editor is left. Input in an open
// dialog counts as unsaved, too, until it is saved or the dialog closes. If the player can't be asked, Rescue writes an
// autosave.
//
// An editor sets "selectionClass" and "saveFunc" in create(), and updates "showWarning" (whether anything is unsaved)
// in every frame.
#pragma once

#include "runtime/runtime.h"

namespace flixel {
class FlxSubState;
}

namespace jivo::editors {

class SaveWarning : public Object {
 public:
  STATIC_PROPERTY(bool, showWarning);       // true while the editor has unsaved changes; setting it opens no dialog
  static inline Ref<Class> selectionClass;  // the screen that opens when the editor is left
  static inline Function saveFunc;          // saves everything; must call dialog::refuse if it can't
  static inline Function warningFunc;       // called with (closingWindow), for screens that ask in their own way

  // Runs the command "Save & Exit" again; null unless this command is in progress. If saving requires an answer from
  // the player first (overwrite a file?), call this after the answer, to continue saving and leaving.
  HIDDEN static inline Function retrySave;

  static void init();
  static void reset();
  static void triggerWarning(bool closingWindow = false);
  // Opens a dialog above all open screens. The screens are paused until the dialog closes.
  HIDDEN static void ask(const Ref<flixel::FlxSubState>& question, bool closingWindow);
  // Actions of the dialog's buttons. leave() exits the game, or opens "selectionClass", without saving.
  HIDDEN static void leave(bool closingWindow);
  HIDDEN static void saveAndLeave(bool closingWindow);
  // Saves and closes all open dialogs with input, the topmost first. If a dialog can't save, it stays open, and the
  // function returns false.
  HIDDEN static bool finishDialogs();

  static bool get_showWarning() { return showWarning_; }
  static bool set_showWarning(bool value);
  HIDDEN static void updateGuard();  // updates WindowUtils::preventClosing after a dialog was changed or closed

 private:
  static inline bool showWarning_ = false;
};

}  // namespace jivo::editors
