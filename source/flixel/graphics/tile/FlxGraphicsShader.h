#pragma once

#include "openfl/display/GraphicsShader.h"

namespace flixel::graphics::tile {

// Base class of shaders for sprites and cameras. "#pragma header" also provides flixel_texture2D(bitmap, coordinate),
// which returns the colour with the sprite's tint and alpha.
class FlxGraphicsShader : public openfl::display::GraphicsShader {
 public:
  // Sets the uniform _camSize, if the shader declares it: the position and size, in pixels, of the drawn area in its
  // texture. The drawn area is a sprite's frame, or a whole camera. Called before each sprite or camera is drawn.
  virtual void setCamSize(double x, double y, double width, double height);
  HIDDEN void setArea(double x, double y, double width, double height) override { setCamSize(x, y, width, height); }

 protected:
  const Texts& fragmentTexts() const override;
};

}  // namespace flixel::graphics::tile
