#pragma once

#include "jivo/editors/ui/UISprite.h"

namespace jivo::editors::ui {

class UISliceSprite;

// Vertical scroll bar. It doesn't scroll anything itself: the owner has to do that in "onChange", and must set "start"
// to the current position.
class UIScrollBar : public UISprite {
 public:
  using Self = UIScrollBar;
  // If "h" is null, the bar reaches the bottom of the screen.
  void construct(double x, double y, double length, double start, double size, int w = 20, Null<double> h = {});

  double length = 0;  // of the content, in any unit; "start" and "size" use the same unit
  double start = 0;   // current position, 0 to length
  double size = 0;    // size of the visible part
  Ref<UISliceSprite> thumb;
  Ref<flixel::FlxSprite> thumbIcon;
  double value = 0;   // position that was chosen last with the mouse
  Function onChange;  // called with (value)

  void update(double elapsed) override;
};

}  // namespace jivo::editors::ui
