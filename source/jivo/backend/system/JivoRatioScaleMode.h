// Keeps the game's aspect ratio. A state or script may change the game's size, for example to 960 x 720 for an old
// song; the next state resets it.
#pragma once

#include "flixel/system/scaleModes/RatioScaleMode.h"

namespace jivo::backend::system {

class JivoRatioScaleMode : public flixel::system::scaleModes::RatioScaleMode {
 public:
  using Self = JivoRatioScaleMode;
  // Setting null restores the initial size. Reading never returns null.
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
