// Scripts can change the whole engine: cleanEngine() undoes their changes before the next mod is loaded.
#pragma once

namespace jivo::backend::system {

// Ends the current mod: autosaves unsaved work, ends the mod's global scripts, saves the options, and resets the engine
// to its state at the first call. Volume, options and the window's size belong to the player and are kept.
void cleanEngine();

}  // namespace jivo::backend::system
