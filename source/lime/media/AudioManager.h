// The sound device. Without one everything runs as ever, only silently.
#pragma once

#include "runtime/runtime.h"

namespace lime::media {

class AudioManager : public Object {
 public:
  static void init();      // opens the default device, unless one is open
  static void shutdown();  // every source and buffer made so far is gone

  HIDDEN static bool isOpen() noexcept;
  // Counts the devices opened: what was made on an earlier one is void. 0 while none is open.
  HIDDEN static int deviceGeneration() noexcept;
  HIDDEN static bool hasRealOutput() noexcept;  // by somebody: else what it says of the way to the ear is made up
  HIDDEN static bool isConnected() noexcept;    // false from the moment when the device is unplugged
  // Goes over to another device then, with all that plays. The main loop calls it now and then.
  HIDDEN static void reopenIfLost();
  // Streams get more to play from a timer, which waits while a song loads: so this is called between its files.
  HIDDEN static void refillStreams();
};

}  // namespace lime::media
