// Keeps the proportions of the game, whose size a state or script may change while it runs: 960 x 720
// for an old song, say. The next state has the usual size again.
#pragma once

#include "flixel/system/scaleModes/RatioScaleMode.h"

namespace jivo::backend::system {

class JivoRatioScaleMode : public flixel::system::scaleModes::RatioScaleMode {
 public:
  using Self = JivoRatioScaleMode;
  // Null: the size that the game began with. Reading never gives null.
  PROPERTY_FULL(Null<int>, width);
  PROPERTY_FULL(Null<int>, height);

  void updateGameSize(int windowWidth, int windowHeight) override;
  virtual void resetSize();
  Null<int> get_width();
  Null<int> set_width(Null<int> value);
  Null<int> get_height();
  Null<int> set_height(Null<int> value);
};

}  // namespace jivo::backend::system
