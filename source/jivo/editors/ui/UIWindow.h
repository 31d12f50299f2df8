#pragma once

#include "jivo/editors/ui/UISliceSprite.h"
#include "jivo/editors/ui/UIText.h"

namespace jivo::editors::ui {

// A panel with a title, 30 pixels high. It is "hovered" wherever the mouse is on what lies below.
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
