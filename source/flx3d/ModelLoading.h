// Model loading for Flx3DView and Flx3DCamera.
#pragma once

#include "away3d/containers/View3D.h"
#include "away3d/entities/Mesh.h"
#include "away3d/library/Asset3DLibraryBundle.h"

namespace flx3d {

struct ModelLoading {
  using Token = Ref<away3d::loaders::misc::AssetLoaderToken>;
  using Meshes = Array<Ref<away3d::entities::Mesh>>;
  using Loaders = Map<Ref<away3d::library::Asset3DLibraryBundle>, Token>;

  // Throws if all slots for 3D views are in use. "name" is the class name for the error message.
  static void requireSlot(const String& name);

  // Loads a model with the parser for the asset's extension. If "texturePath" is set, all meshes get that texture.
  static Token addModel(const Ref<away3d::containers::View3D>& view, const String& key, Loaders loaders, Meshes meshes,
                        const String& assetPath, const Function& callback, const String& texturePath,
                        bool smoothTexture);
  // Loads a model, and calls "callback" for each of its parts. Objects without a parent are added to the view's scene
  // before that call.
  static Token load(const Ref<away3d::containers::View3D>& view, const String& key, Loaders loaders,
                    const Ref<Bytes>& data, const Ref<away3d::loaders::misc::AssetLoaderContext>& context,
                    const Ref<away3d::loaders::parsers::ParserBase>& parser, const Function& callback);
  static void dispose(const Meshes& meshes, const String& key);
};

}  // namespace flx3d
