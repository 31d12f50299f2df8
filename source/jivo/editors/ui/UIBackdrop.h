#pragma once

#include "jivo/editors/ui/UISprite.h"

namespace jivo::editors::ui {

// A widget whose picture fills the screen as tiles.
class UIBackdrop : public UISprite {
 public:
  using Self = UIBackdrop;
  void construct(double x, double y, const Value& graphic = {});
  void draw() override;
};

}  // namespace jivo::editors::ui
