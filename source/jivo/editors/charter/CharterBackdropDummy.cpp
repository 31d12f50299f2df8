/*
 * Offers the camera's whole view as a hover area without painting anything. The rectangle starts
 * at the view's margins, so it also fits a zoomed camera.
 */
#include "jivo/editors/charter/CharterBackdropDummy.h"

#include "flixel/FlxCamera.h"
#include "jivo/editors/charter/CharterBackdropGroup.h"
#include "jivo/editors/ui/UIState.h"

namespace jivo::editors::charter {

void CharterBackdropDummy::construct(const Ref<CharterBackdropGroup>& parent) {
  UISprite::construct();
  this->parent = parent;
  cameras = parent->get_cameras();
  scrollFactor->set(0, 0);  // covers the camera's view, wherever the camera scrolls
}

// Records the cameras as if it had been drawn, in a copy that later changes to the list don't
// affect.
void CharterBackdropDummy::draw() { __lastDrawCameras = get_cameras().copy(); }

void CharterBackdropDummy::updateButton() {
  const Ref<flixel::FlxCamera> view = camera;
  const Ref<ui::UIState> screen = ui::UIState::state;
  if (!view || !screen) return;
  __rect->set(view->viewMarginX, view->viewMarginY, view->viewWidth, view->viewHeight);
  screen->updateRectButtonHandler(this, __rect, Function(this, &CharterBackdropDummy::onHovered));
}

}  // namespace jivo::editors::charter
