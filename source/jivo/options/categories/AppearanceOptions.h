#pragma once

#include "jivo/options/OptionsScreen.h"

namespace jivo::options::categories {

// How the game looks, and what that costs.
class AppearanceOptions : public OptionsScreen {
 public:
  using Self = AppearanceOptions;
  void construct();

  void update(double elapsed) override;
  virtual void __changeFPS(double value);
};

}  // namespace jivo::options::categories
