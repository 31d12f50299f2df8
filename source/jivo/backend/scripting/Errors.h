// A script may hold a screen: refuse what leads the player on or back, keep his keys, play a scene that it alone can
// end. That is its affair as long as it works. Once it has failed, whoever was to give the keys back may never come,
// and they count again.
//
// So the errors of all scripts are numbered. Who begins to wait remembers the newest one, and asks the scripts later
// whether they have failedSince().
#pragma once

#include <limits>

namespace jivo::backend::scripting {

inline int newestError = 0;
// How often scripts have opened a screen of theirs over another. What they had refused until then led on after all.
inline int answers = 0;

// Before all errors, and after: what nobody will end, and what the engine ends itself.
constexpr int kAlways = -1, kNever = std::numeric_limits<int>::max();

}  // namespace jivo::backend::scripting
