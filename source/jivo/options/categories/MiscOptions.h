/*
 * Declares the options screen that resets save data after a confirmation.
 */
#pragma once

#include "jivo/options/OptionsScreen.h"

namespace jivo::options::categories {

class MiscOptions : public OptionsScreen {
 public:
  using Self = MiscOptions;
  void construct();

 private:
  void ask();
};

}  // namespace jivo::options::categories
