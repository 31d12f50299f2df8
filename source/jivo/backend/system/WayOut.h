// Emergency exit: the player can leave any screen by holding Escape for two seconds. Scripts can't prevent it.
//
// Scripts may block a screen for ever: veto every switch, disable the keys, or open sub-states over it. Only the player
// can tell whether that is intended or a bug. So a short press is left to the screen, but holding the key leads out
// without asking any script: from a cutscene to its song, from a song to its menu, from other screens to the main menu,
// and from the main menu to the mod selection screen.
//
// Key events come from the window and the time from the application, because scripts can stop the game's input and
// clock. Nothing happens if the press has opened or closed a screen, nor in editors, which may have unsaved changes.
#pragma once

namespace jivo::backend::system {

void offerWayOut();  // adds the key listeners; call it once

}  // namespace jivo::backend::system
