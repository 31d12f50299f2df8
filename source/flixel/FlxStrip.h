// Sprite whose bitmap is drawn on a triangle mesh: ropes, flags, ribbons.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel {

class FlxStrip : public FlxSprite {
 public:
  Array<double> vertices = Array<double>::make();  // x and y of each vertex, relative to the sprite's position
  Array<int> indices = Array<int>::make();         // indexes of the vertices, three per triangle
  Array<double> uvtData = Array<double>::make();   // u and v of each vertex; 0 to 1 covers the bitmap
  Array<int> colors = Array<int>::make();          // tint of each vertex; empty: no tint
  bool repeat = false;                             // repeats the bitmap where u or v is outside of 0 to 1

  void draw() override;
  void destroy() override;
};

}  // namespace flixel
