#include "flx3d/Flx3DView.h"

#include "flx3d/Flx3DUtil.h"
#include "flx3d/ModelLoading.h"

namespace flx3d {

using away3d::library::Asset3DLibraryBundle;

void Flx3DView::construct(double x, double y, int width, int height) {
  if (!Flx3DUtil::is3DAvailable())
    throwValue("[Flx3DView] 3D is not available on this platform. Stages in use: "_s +
               Value(Flx3DUtil::getUsed3D()).toString() + ", Max stages allowed: "_s +
               Value(Flx3DUtil::getTotal3D()).toString() + "."_s);
  FlxView3D::construct(x, y, width, height);
  __cur3DStageID = __3DIDS++;
}

String Flx3DView::key() const { return "Flx3DView-"_s + Value(__cur3DStageID).toString(); }

Flx3DView::Token Flx3DView::addModel(const String& assetPath, const Function& callback, const String& texturePath,
                                     bool smoothTexture) {
  const Token token = ModelLoading::addModel(view, key(), meshes, assetPath, callback, texturePath, smoothTexture);
  _loaders.set(Asset3DLibraryBundle::getInstance(key()), token);
  return token;
}

Flx3DView::Token Flx3DView::loadData(const Ref<Bytes>& data,
                                     const Ref<away3d::loaders::misc::AssetLoaderContext>& context,
                                     const Ref<away3d::loaders::parsers::ParserBase>& parser,
                                     const Function& callback) {
  const Token token = ModelLoading::load(view, key(), data, context, parser, callback);
  _loaders.set(Asset3DLibraryBundle::getInstance(key()), token);
  return token;
}

void Flx3DView::addChild(const Ref<away3d::containers::ObjectContainer3D>& child) { view->scene->addChild(child); }

void Flx3DView::destroy() {
  ModelLoading::dispose(meshes, key());
  FlxView3D::destroy();
}

}  // namespace flx3d
