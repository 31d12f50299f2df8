#pragma once

#include "jivo/editors/ui/UISliceSprite.h"
#include "jivo/editors/ui/UIText.h"

namespace jivo::editors::ui {

// Panel with a title bar, 30 pixels high. "hovered" is true while the mouse is on the panel below the title, even over
// a member.
class UIWindow : public UISliceSprite {
 public:
  using Self = UIWindow;
  void construct(double x, double y, int w, int h, const String& title);

  Ref<UIText> titleSpr;

  void update(double elapsed) override;

 protected:
  bool isUnderMouse();
};

}  // namespace jivo::editors::ui
