// While one lives, sounds that are told to play wait for each other, then start on the same sample.
//
//   const SyncedStart together;
//   inst->play();
//   vocals->play();
#pragma once

#include "lime/media/openal/AL.h"

namespace flixel::sound {

using SyncedStart = lime::media::openal::AL::SyncedStart;

}  // namespace flixel::sound
