// The sound device. Without one everything stays silent and harmless.
#pragma once

#include "lime/app/Event.h"

namespace lime::media {

class AudioManager : public Object {
 public:
  static void init();      // opens the default device; nothing happens when one is open
  static void shutdown();  // every source and buffer made so far is gone

  HIDDEN static bool isOpen() noexcept;
  // Counts the devices opened: what was made on an earlier one is void. 0 while none is open.
  HIDDEN static int era() noexcept;
  // Goes over to another device when the current one was unplugged, with all that plays. For the
  // main loop; true when that happened.
  HIDDEN static bool follow();
};

}  // namespace lime::media
