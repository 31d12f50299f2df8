// What sprites and cameras with a 3D view do alike.
#pragma once

#include "away3d/containers/View3D.h"
#include "away3d/entities/Mesh.h"
#include "away3d/library/Asset3DLibraryBundle.h"

namespace flx3d {

struct ModelLoading {
  using Token = Ref<away3d::loaders::misc::AssetLoaderToken>;
  using Meshes = Array<Ref<away3d::entities::Mesh>>;
  using Loaders = Map<Ref<away3d::library::Asset3DLibraryBundle>, Token>;

  // Throws in the name of the class when all places for 3D views are taken.
  static void needPlace(const String& name);

  // The parser is chosen by the asset's extension. A texture, if given, is for all its meshes.
  static Token addModel(const Ref<away3d::containers::View3D>& view, const String& key, Loaders loaders, Meshes meshes,
                        const String& assetPath, const Function& callback, const String& texturePath,
                        bool smoothTexture);
  // Everything that has a place of its own joins the view's scene before "callback" hears of it.
  static Token load(const Ref<away3d::containers::View3D>& view, const String& key, Loaders loaders,
                    const Ref<Bytes>& data, const Ref<away3d::loaders::misc::AssetLoaderContext>& context,
                    const Ref<away3d::loaders::parsers::ParserBase>& parser, const Function& callback);
  static void dispose(const Meshes& meshes, const String& key);
};

}  // namespace flx3d
