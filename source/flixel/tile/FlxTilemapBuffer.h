// The part of a map that a camera sees, in whole tiles.
#pragma once

#include "runtime/runtime.h"

namespace flixel {
class FlxCamera;
}

namespace flixel::tile {

class FlxTilemap;

class FlxTilemapBuffer : public Object {
 public:
  int column = 0, row = 0;  // first visible tile
  int columns = 0, rows = 0;
  double x = 0, y = 0;  // top left corner of the map in the camera's view

  virtual void update(const Ref<FlxTilemap>& tilemap, const Ref<FlxCamera>& camera);
};

}  // namespace flixel::tile
