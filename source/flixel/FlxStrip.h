// A picture spread over triangles: ropes, flags, ribbons.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel {

class FlxStrip : public FlxSprite {
 public:
  Array<double> vertices = Array<double>::make();  // x, y for each corner, from the sprite's place
  Array<int> indices = Array<int>::make();         // three for each triangle
  Array<double> uvtData = Array<double>::make();   // u, v for each corner, 0 to 1 over the picture
  Array<int> colors = Array<int>::make();          // a tint for each corner, or none
  bool repeat = false;                             // coordinates beyond the picture start it anew

  void draw() override;
  void destroy() override;
};

}  // namespace flixel
