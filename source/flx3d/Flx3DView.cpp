/*
 * Connects a sprite that owns a 3D view to the shared model loader. Loads go through a library
 * bundle whose key contains this view's ID, and finished objects land in the view's scene.
 * destroy() uses the same key to stop them.
 */
#include "flx3d/Flx3DView.h"

#include "flx3d/ModelLoading.h"

namespace flx3d {

void Flx3DView::construct(double x, double y, int width, int height) {
  // Comes before the base class creates its view, so a failure leaves nothing on the stage.
  ModelLoading::requireSlot("Flx3DView"_s);
  FlxView3D::construct(x, y, width, height);
  __cur3DStageID = __3DIDS++;
}

String Flx3DView::key() const { return "Flx3DView-"_s + Value(__cur3DStageID).toString(); }

Flx3DView::Token Flx3DView::addModel(const String& assetPath, const Function& callback, const String& texturePath,
                                     bool smoothTexture) {
  return ModelLoading::addModel(view, key(), _loaders, meshes, assetPath, callback, texturePath, smoothTexture);
}

Flx3DView::Token Flx3DView::loadData(const Ref<Bytes>& data,
                                     const Ref<away3d::loaders::misc::AssetLoaderContext>& context,
                                     const Ref<away3d::loaders::parsers::ParserBase>& parser,
                                     const Function& callback) {
  return ModelLoading::load(view, key(), _loaders, data, context, parser, callback);
}

void Flx3DView::addChild(const Ref<away3d::containers::ObjectContainer3D>& child) { view->scene->addChild(child); }

void Flx3DView::destroy() {
  // Loads end while the view still exists, because their listeners add objects to its scene.
  ModelLoading::dispose(meshes, key());
  FlxView3D::destroy();
}

}  // namespace flx3d
