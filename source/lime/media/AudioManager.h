// The audio device. Without one, the game runs silently. AudioSource.h explains how sounds get to the device.
#pragma once

#include "runtime/runtime.h"

namespace lime::media {

class AudioManager : public Object {
 public:
  static void init();      // opens the default device, unless one is open
  static void shutdown();  // invalidates all sources and buffers

  HIDDEN static bool isOpen() noexcept;
  // Number of the current device: sources and buffers of an earlier device are invalid. 0 if none is open.
  HIDDEN static int deviceGeneration() noexcept;
  HIDDEN static bool hasRealOutput() noexcept;  // false for a silent device, whose reported latency is invalid
  HIDDEN static bool isConnected() noexcept;    // false once the device was unplugged
  // If the device was unplugged, or there was none, opens another one and continues all sounds on it. The main loop
  // calls this regularly.
  HIDDEN static void reopenIfLost();
  // Refills the buffers of streamed sounds, to prevent underruns. Normally a timer does that; but timers don't run
  // while a song loads, so Assets::getAsset() calls this after each file.
  HIDDEN static void refillStreams();
};

}  // namespace lime::media
