// Camera with a 3D scene. The scene covers the camera's area of the window, above everything else in the game.
#pragma once

#include "away3d/containers/View3D.h"
#include "away3d/entities/Mesh.h"
#include "away3d/library/Asset3DLibraryBundle.h"
#include "flixel/FlxCamera.h"

namespace flx3d {

class Flx3DCamera : public flixel::FlxCamera {
 public:
  using Token = Ref<away3d::loaders::misc::AssetLoaderToken>;
  void construct(int x = 0, int y = 0, int width = 0, int height = 0, double zoom = 1);

  // Goes up by one for each camera constructed and isn't lowered when one is destroyed, so a new
  // camera doesn't inherit the library key of an old one.
  static inline int __3DIDS = 0;
  // Created in construct() after the base class has been constructed. The setters for visible and
  // exists test it for null for that reason.
  Ref<away3d::containers::View3D> view;
  // Filled by addModel() as meshes arrive; meshes from loadData() aren't listed here. destroy()
  // disposes what the list holds.
  Array<Ref<away3d::entities::Mesh>> meshes = Array<Ref<away3d::entities::Mesh>>::make();
  int __cur3DStageID = 0;
  // The camera uses a single key and so a single bundle: a second load replaces the first token.
  Map<Ref<away3d::library::Asset3DLibraryBundle>, Token> _loaders =
      Map<Ref<away3d::library::Asset3DLibraryBundle>, Token>::make();

  // See Flx3DView.
  Ref<away3d::loaders::misc::AssetLoaderToken> addModel(const String& assetPath, const Function& callback,
                                                        const String& texturePath = nullptr, bool smoothTexture = true);
  Ref<away3d::loaders::misc::AssetLoaderToken> loadData(
      const Ref<Bytes>& data, const Ref<away3d::loaders::misc::AssetLoaderContext>& context = nullptr,
      const Ref<away3d::loaders::parsers::ParserBase>& parser = nullptr, const Function& callback = {});
  void addChild(const Ref<away3d::containers::ObjectContainer3D>& child);
  void destroy() override;
  void update(double elapsed) override;
  void render() override;
  bool set_visible(bool value) override;
  bool set_exists(bool value) override;

 private:
  String key() const;
};

}  // namespace flx3d
