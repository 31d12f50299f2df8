#include "jivo/editors/ui/UIWindow.h"

#include "jivo/editors/ui/UIState.h"

namespace jivo::editors::ui {

void UIWindow::construct(double x, double y, int w, int h, const String& title) {
  UISliceSprite::construct(x, y, w, h, "editors/ui/normal-popup");
  titleSpr = make<UIText>(x + 25, y, bWidth - 50, title);
  titleSpr->y = y + (30 - titleSpr->height) / 2;
  members.push(titleSpr);
}

void UIWindow::update(double elapsed) {
  UISliceSprite::update(elapsed);
  __rect->set(x, y + 23, bWidth, bHeight - 23);
  Ref<UIState> state = UIState::state;
  hovered = state && state->isOverlapping(this, __rect);
}

}  // namespace jivo::editors::ui
