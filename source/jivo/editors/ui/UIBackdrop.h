#pragma once

#include "jivo/editors/ui/UISprite.h"

namespace jivo::editors::ui {

// A widget that tiles its image over the whole screen.
class UIBackdrop : public UISprite {
 public:
  using Self = UIBackdrop;
  void construct(double x, double y, const Value& graphic = {});
  void draw() override;
};

}  // namespace jivo::editors::ui
