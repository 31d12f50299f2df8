/*
 * Declares an options screen that adds its own entries in construct().
 */
#pragma once

#include "jivo/options/OptionsScreen.h"

namespace jivo::editors {

class DebugOptionsScreen : public options::OptionsScreen {
 public:
  using Self = DebugOptionsScreen;
  void construct();
};

}  // namespace jivo::editors
