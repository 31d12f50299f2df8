// Scope guard: while it exists, play() only queues sounds. Its destructor starts all of them at exactly the same time.
//
//   const SyncedStart together;
//   inst->play();
//   vocals->play();
#pragma once

#include "lime/media/openal/AL.h"

namespace flixel::sound {

using SyncedStart = lime::media::openal::AL::SyncedStart;

}  // namespace flixel::sound
