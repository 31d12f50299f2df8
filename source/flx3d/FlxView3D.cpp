/*
 * Renders a 3D scene into a bitmap that the sprite shows like any other graphic. construct() makes
 * the view and the bitmap, update() advances the scene, and draw() refreshes the picture while
 * dirty3D is set. The members are null after destroy(), so the other methods test them first.
 */
#include "flx3d/FlxView3D.h"

#include "flixel/FlxG.h"
#include "flx3d/Flx3DUtil.h"
#include "openfl/display/BitmapData.h"
#include "openfl/display/Stage.h"

namespace flx3d {

using away3d::containers::View3D;
using flixel::FlxG;
using flixel::FlxSprite;

void FlxView3D::construct(double x, double y, int width, int height) {
  FlxSprite::construct(x, y);
  view = make<View3D>();
  view->visible = false;
  view->width = width == -1 ? FlxG::width : width;
  view->height = height == -1 ? FlxG::height : height;
  view->backgroundAlpha = 0;
  FlxG::stage->addChildAt(view, 0);
  // Transparent and initially empty, so the sprite shows nothing until the first render.
  bmp = make<openfl::display::BitmapData>(static_cast<int>(view->width), static_cast<int>(view->height), true, 0);
  loadGraphic(bmp);
}

Ref<away3d::library::assets::IAsset> FlxView3D::dispose(away3d::library::assets::IAsset* asset) {
  return Flx3DUtil::dispose(asset);
}

void FlxView3D::update(double elapsed) {
  FlxSprite::update(elapsed);
  if (view) view->advance(elapsed);
}

// The scene can be rendered after FlxSprite::draw(), which only queues the bitmap: the cameras draw the bitmap later.
void FlxView3D::draw() {
  FlxSprite::draw();
  if (!dirty3D || !view || !bmp || !view->renderer) return;
  // Must precede render(), which fills the queued bitmap.
  view->renderer->queueSnapshot(bmp);
  view->render();
  if (view->parent) view->parent->removeChild(view);  // it was on the stage only to reserve its slot for 3D views
}

// Without a view, as before construct() or after destroy(), just the sprite's own width changes.
double FlxView3D::set_width(double value) {
  FlxSprite::set_width(value);
  if (!view) return width;
  view->width = width;
  return view->width;
}

double FlxView3D::set_height(double value) {
  FlxSprite::set_height(value);
  if (!view) return height;
  view->height = height;
  return view->height;
}

void FlxView3D::destroy() {
  if (view && view->parent) view->parent->removeChild(view);
  FlxSprite::destroy();
  if (bmp) bmp->dispose();
  bmp = nullptr;
  if (view) view->dispose();
  view = nullptr;
}

}  // namespace flx3d
