// Unsaved work that nobody can be asked about any more, because the program is ended from outside or a script leads to
// a screen that doesn't know of it, goes into a file of its own.
#pragma once

#include "flixel/FlxState.h"

namespace jivo::editors {

class Rescue {
 public:
  static void init();
  // Of the editor that was opened last: writes what isn't saved and tells where it is; null when there is nothing.
  static inline Function save;
  static void run();
  static void end();  // the program does

  // The player was asked, or had nothing to lose, and goes to this screen; null: out of the game.
  static void giveUp(const Ref<flixel::FlxState>& next);
  static bool isGivenUp();  // and is on the way, unless a script refused it

 private:
  static inline Ref<flixel::FlxState> next_;
};

}  // namespace jivo::editors
