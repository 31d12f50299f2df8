/*
 * Shows a camera's view through a mask drawn by a second camera. That camera's flashSprite serves
 * as the display mask of _scrollRect, and render() copies size, zoom and scroll to it before it
 * draws the mask group, so both views stay aligned.
 */
#include "flixel/addons/display/FlxShaderMaskCamera.h"

#include "openfl/display/DrawList.h"
#include "openfl/display/Sprite.h"

namespace flixel::addons::display {

void FlxShaderMaskCamera::construct(double x, double y, int width, int height, double zoom) {
  FlxCamera::construct(x, y, width, height, zoom);
  mask = make<group::FlxTypedGroup>();
  drawn_ = make<FlxCamera>(0, 0, this->width, this->height, this->zoom);
  flashSprite->addChild(drawn_->flashSprite);
  _scrollRect->mask = drawn_->flashSprite.as<openfl::display::DisplayObject>();
}

void FlxShaderMaskCamera::destroy() {
  if (mask) mask->destroy();
  mask = nullptr;
  if (drawn_) drawn_->destroy();
  drawn_ = nullptr;
  FlxCamera::destroy();
}

void FlxShaderMaskCamera::update(double elapsed) {
  if (mask) mask->update(elapsed);
  FlxCamera::update(elapsed);
}

void FlxShaderMaskCamera::render() {
  FlxCamera::render();
  if (!mask || !drawn_) return;
  drawn_->setSize(width, height);
  drawn_->initialZoom = initialZoom;
  drawn_->zoom = zoom;
  drawn_->scroll->set(scroll->x, scroll->y);
  drawn_->flashSprite->x = drawn_->flashSprite->y = 0;  // relative to the parent, which is at this camera's centre
  // Otherwise the mask pieces of the previous frame would remain.
  drawn_->list().clear();
  // Directs the drawing of the group to the inner camera, so that it shapes the mask and isn't
  // seen as a picture.
  DefaultCameras only({drawn_});
  mask->draw();
}

}  // namespace flixel::addons::display
