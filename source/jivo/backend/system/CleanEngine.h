// Scripts can change the whole engine. The next mod shall find it as the game's start left it.
#pragma once

namespace jivo::backend::system {

// Ends the mod that was played: keeps the player's unsaved work, ends the mod's global scripts, saves, and resets the
// engine to what it was at the first call. Volume, options and the window's size are the player's and stay.
void cleanEngine();

}  // namespace jivo::backend::system
