// A sprite that shows a 3D scene.
#pragma once

#include "away3d/containers/View3D.h"
#include "flixel/FlxSprite.h"

namespace flx3d {

class FlxView3D : public flixel::FlxSprite {
 public:
  // A width or height of -1 is the game's.
  void construct(double x = 0, double y = 0, int width = -1, int height = -1);

  Ref<openfl::display::BitmapData> bmp;  // the sprite's picture
  Ref<away3d::containers::View3D> view;
  bool dirty3D = true;  // false: the picture stays as it is, and costs nothing

  static Ref<away3d::library::assets::IAsset> dispose(OPTIONAL away3d::library::assets::IAsset* asset);

  void destroy() override;
  void update(double elapsed) override;
  void draw() override;
  // The scene's, too; the picture keeps the size it was made with.
  double set_width(double value) override;
  double set_height(double value) override;
};

}  // namespace flx3d
