#pragma once

#include "jivo/editors/ui/UITopMenuButton.h"

namespace jivo::editors::charter {

// Button in the menu bar that selects a grid snap.
class CharterQuantButton : public ui::UITopButton {
 public:
  using Self = CharterQuantButton;
  void construct(double x, double y, int quant);

  int quant = 0;
};

}  // namespace jivo::editors::charter
