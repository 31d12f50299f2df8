#pragma once

#include "jivo/options/OptionsScreen.h"

namespace jivo::options::categories {

// Options for graphics and performance.
class AppearanceOptions : public OptionsScreen {
 public:
  using Self = AppearanceOptions;
  void construct();

  void update(double elapsed) override;
  virtual void __changeFPS(double value);
};

}  // namespace jivo::options::categories
