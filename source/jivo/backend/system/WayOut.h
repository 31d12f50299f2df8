// The one way out that no script can take away: the player keeps Escape down for two seconds.
//
// Scripts may hold a screen for as long as they like: refuse what leads on, switch the keys off, lay screens of their
// own over it. Whether they mean it or have failed, only the player can tell. So a tap is never more than the screen
// makes of it, and a key that is kept down leads out without asking any script: from a scene into its song, from a song
// to its menu, from elsewhere to the main menu, and from there to the list of mods.
//
// The window tells of the key and the program of the time, because scripts can stop the game's own. Nothing happens
// where the key was answered, so that other screens are open by then, nor in editors, which may have something to save.
#pragma once

namespace jivo::backend::system {

void offerWayOut();  // once

}  // namespace jivo::backend::system
