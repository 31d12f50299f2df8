/*
 * Puts a title on a sliced panel and, after the base update in each frame, sets hovered from the
 * mouse position.
 */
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
  hovered = isUnderMouse();
}

bool UIWindow::isUnderMouse() {
  // An empty title leaves the whole panel sensitive. Without a current UIState the result is
  // false.
  const int title = titleSpr->text.get().isEmpty() ? 0 : 23;
  __rect->set(x, y + title, bWidth, bHeight - title);
  Ref<UIState> state = UIState::state;
  return state && state->isOverlapping(this, __rect);
}

}  // namespace jivo::editors::ui
