// Tile of a tilemap. The tile can be flipped, rotated or animated.
#pragma once

#include "runtime/runtime.h"

namespace flixel::math {
class FlxMatrix;
}

namespace flixel::addons::tile {

class FlxTileAnimation : public Object {
 public:
  void construct(const Array<int>& frames = {}, double frameRate = 30, const Array<int>& framesData = {}) {
    this->frames = frames;
    this->frameRate = frameRate;
    this->framesData = framesData;
  }
  Array<int> frames;  // tile numbers
  double frameRate = 30;
  Array<int> framesData;  // not used by the engine
};

class FlxTileSpecial : public Object {
 public:
  using Self = FlxTileSpecial;
  static constexpr int ROTATE_0 = 0;
  static constexpr int ROTATE_90 = 1;
  static constexpr int ROTATE_180 = 2;
  static constexpr int ROTATE_270 = 3;
  void construct(int tilesheetIndex = 0, bool flipX = false, bool flipY = false, int rotate = 0);

  int tileID = 0;  // number of the tile that is shown now
  bool flipX = false, flipY = false;
  int rotate = ROTATE_0;
  Ref<FlxTileAnimation> animation;
  PROPERTY_READER(int, currFrameData);  // value in framesData for the current frame

  virtual void addAnimation(const Array<int>& tiles, double frameRate = 30, const Array<int>& framesData = {});
  virtual void update(double elapsed);
  // Appends the flips and the rotation to the matrix, about the centre of a tile of this size.
  virtual Ref<math::FlxMatrix> getMatrix(double width, double height, const Ref<math::FlxMatrix>& matrix);
  int get_currFrameData();
  void destroy() { animation = nullptr; }

 private:
  int frame_ = 0;
  double timer_ = 0;
};

}  // namespace flixel::addons::tile
