#pragma once

#include "jivo/editors/ui/UISprite.h"

namespace jivo::editors::ui {

// A widget that fills the screen with copies of its image.
class UIBackdrop : public UISprite {
 public:
  using Self = UIBackdrop;
  void construct(double x, double y, const Value& graphic = {});
  void draw() override;
};

}  // namespace jivo::editors::ui
