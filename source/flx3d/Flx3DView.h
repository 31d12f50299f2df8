// A sprite that shows 3D models:
//
//   var view = new Flx3DView();
//   view.addModel(Paths.obj("lamp"), function(event) if (event.asset.assetType == "mesh") event.asset.scaleX = 2);
//   add(view);
#pragma once

#include "away3d/entities/Mesh.h"
#include "away3d/library/Asset3DLibraryBundle.h"
#include "flx3d/FlxView3D.h"

namespace flx3d {

class Flx3DView : public FlxView3D {
 public:
  using Token = Ref<away3d::loaders::misc::AssetLoaderToken>;
  void construct(double x = 0, double y = 0, int width = -1, int height = -1);

  static inline int __3DIDS = 0;
  Array<Ref<away3d::entities::Mesh>> meshes = Array<Ref<away3d::entities::Mesh>>::make();  // all loaded meshes
  int __cur3DStageID = 0;
  // Token of the latest load of each bundle.
  Map<Ref<away3d::library::Asset3DLibraryBundle>, Token> _loaders =
      Map<Ref<away3d::library::Asset3DLibraryBundle>, Token>::make();

  // Loads in the background: "callback" gets an event for each mesh, material and so on. If "texturePath" is set, all
  // meshes get that texture.
  Ref<away3d::loaders::misc::AssetLoaderToken> addModel(const String& assetPath, const Function& callback,
                                                        const String& texturePath = nullptr, bool smoothTexture = true);
  Ref<away3d::loaders::misc::AssetLoaderToken> loadData(
      const Ref<Bytes>& data, const Ref<away3d::loaders::misc::AssetLoaderContext>& context = nullptr,
      const Ref<away3d::loaders::parsers::ParserBase>& parser = nullptr, const Function& callback = {});
  void addChild(const Ref<away3d::containers::ObjectContainer3D>& child);
  void destroy() override;

 private:
  String key() const;
};

}  // namespace flx3d
