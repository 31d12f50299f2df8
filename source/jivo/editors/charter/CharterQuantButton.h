#pragma once

#include "jivo/editors/ui/UITopMenuButton.h"

namespace jivo::editors::charter {

// A snap in the bar at the top.
class CharterQuantButton : public ui::UITopButton {
 public:
  using Self = CharterQuantButton;
  void construct(double x, double y, int quant);

  int quant = 0;
};

}  // namespace jivo::editors::charter
