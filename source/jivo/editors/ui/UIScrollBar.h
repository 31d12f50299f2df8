#pragma once

#include "jivo/editors/ui/UISprite.h"

namespace jivo::editors::ui {

class UISliceSprite;

// A vertical scroll bar. It only asks for another position: the owner moves what is scrolled, and tells the bar in
// "start" where that is.
class UIScrollBar : public UISprite {
 public:
  using Self = UIScrollBar;
  // Without a height it reaches the end of the screen.
  void construct(double x, double y, double length, double start, double size, int w = 20, Null<double> h = {});

  double length = 0;  // these three in any unit
  double start = 0;   // 0 to length
  double size = 0;    // of what one sees
  Ref<UISliceSprite> thumb;
  Ref<flixel::FlxSprite> thumbIcon;
  double value = 0;   // chosen last with the mouse
  Function onChange;  // (value)

  void update(double elapsed) override;
};

}  // namespace jivo::editors::ui
