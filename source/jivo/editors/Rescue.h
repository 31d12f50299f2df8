// Writes unsaved changes to an autosave when the player can't be asked about them: the program is terminated, a script
// switches to another screen, or a script hangs during a playtest.
#pragma once

#include "flixel/FlxState.h"

namespace jivo::editors {

class Rescue {
 public:
  static void init();
  // Function that each editor sets when it opens. The function writes the editor's unsaved changes to an autosave and
  // returns a message for the player: where the autosave is, or why the changes are lost. It returns null if there was
  // nothing to write.
  static inline Function save;
  static void autosave();  // calls "save" and shows its message, unless the player has discarded the changes
  static void onExit();    // called when the program exits: saves the input of open dialogs, too

  // Discards unsaved changes when the game switches to "next". If "next" is null, the game is about to exit, and the
  // changes are discarded at once. Call this only if the player has agreed, or if nothing is unsaved.
  static void discardOnSwitch(const Ref<flixel::FlxState>& next);
  static bool isDiscarded();  // true as soon as the switch to "next" begins; stays false if a script vetoes this switch

 private:
  static inline Ref<flixel::FlxState> next_;
};

}  // namespace jivo::editors
