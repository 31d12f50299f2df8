// Scripts can change the whole engine. The next mod shall find it as the game's start left it.
#pragma once

namespace jivo::backend::system {

// At the first start it remembers how everything is. What is the player's own stays: volume, window and options.
void cleanEngine();

}  // namespace jivo::backend::system
