#include "flx3d/Flx3DCamera.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flx3d/ModelLoading.h"
#include "openfl/display/Stage.h"

namespace flx3d {

using away3d::containers::View3D;
using flixel::FlxCamera;
using flixel::FlxG;

void Flx3DCamera::construct(int x, int y, int width, int height, double zoom) {
  ModelLoading::requireSlot("Flx3DCamera"_s);
  FlxCamera::construct(x, y, width, height, zoom);
  __cur3DStageID = __3DIDS++;
  view = make<View3D>();
  view->width = this->width;
  view->height = this->height;
  FlxG::stage->addChild(view);
}

// Key of the camera's model library. It differs from the key of a Flx3DView with the same ID, because destroying the
// view or the camera stops all loads with its key.
String Flx3DCamera::key() const { return "Flx3DCamera-"_s + Value(__cur3DStageID).toString(); }

Flx3DCamera::Token Flx3DCamera::addModel(const String& assetPath, const Function& callback, const String& texturePath,
                                         bool smoothTexture) {
  return ModelLoading::addModel(view, key(), _loaders, meshes, assetPath, callback, texturePath, smoothTexture);
}

Flx3DCamera::Token Flx3DCamera::loadData(const Ref<Bytes>& data,
                                         const Ref<away3d::loaders::misc::AssetLoaderContext>& context,
                                         const Ref<away3d::loaders::parsers::ParserBase>& parser,
                                         const Function& callback) {
  return ModelLoading::load(view, key(), _loaders, data, context, parser, callback);
}

void Flx3DCamera::addChild(const Ref<away3d::containers::ObjectContainer3D>& child) { view->scene->addChild(child); }

void Flx3DCamera::update(double elapsed) {
  FlxCamera::update(elapsed);
  view->advance(elapsed);
}

// Renders the view, which covers the camera's area of the window. Zoom enlarges the view about its centre.
void Flx3DCamera::render() {
  FlxCamera::render();
  const auto& game = *FlxG::game;
  const auto& area = *_scrollRect->scrollRect;
  const double grown = zoom / initialZoom - 1;
  view->x = game.x +
            game.scaleX * (flashSprite->x + flashSprite->scaleX * (_scrollRect->x + _scrollRect->scaleX * area.x)) -
            grown * area.width * 0.5;
  view->y = game.y +
            game.scaleY * (flashSprite->y + flashSprite->scaleY * (_scrollRect->y + _scrollRect->scaleY * area.y)) -
            grown * area.height * 0.5;
  view->width = area.width / initialZoom * (1 + grown);
  view->height = area.height / initialZoom * (1 + grown);
  view->render();
}

// The view is an object of its own on the stage, so it must be hidden together with the camera.
bool Flx3DCamera::set_visible(bool value) {
  FlxCamera::set_visible(value);
  if (view) view->visible = exists && visible;
  return value;
}

bool Flx3DCamera::set_exists(bool value) {
  FlxCamera::set_exists(value);
  if (view) view->visible = exists && visible;
  return value;
}

void Flx3DCamera::destroy() {
  ModelLoading::dispose(meshes, key());
  if (view->parent) view->parent->removeChild(view);
  view->dispose();
  FlxCamera::destroy();
}

}  // namespace flx3d
