// A sprite that shows a 3D scene.
#pragma once

#include "away3d/containers/View3D.h"
#include "flixel/FlxSprite.h"

namespace flx3d {

class FlxView3D : public flixel::FlxSprite {
 public:
  // -1 stands for the game's width or height.
  void construct(double x = 0, double y = 0, int width = -1, int height = -1);

  Ref<openfl::display::BitmapData> bmp;  // the sprite's bitmap, into which the scene is rendered
  Ref<away3d::containers::View3D> view;
  bool dirty3D = true;  // false: shows the last picture instead of rendering the scene again

  static Ref<away3d::library::assets::IAsset> dispose(OPTIONAL away3d::library::assets::IAsset* asset);

  void destroy() override;
  void update(double elapsed) override;
  void draw() override;
  // Also set the size of the view. The bitmap keeps its original size.
  double set_width(double value) override;
  double set_height(double value) override;
};

}  // namespace flx3d
