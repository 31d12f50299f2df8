#pragma once

#include "openfl/display/GraphicsShader.h"

namespace flixel::graphics::tile {

// The base of shaders for sprites and cameras. Its header also has flixel_texture2D(bitmap, coordinate),
// which reads a colour with the sprite's tint and alpha.
class FlxGraphicsShader : public openfl::display::GraphicsShader {
 public:
  // The rectangle of the camera, or of the sprite's frame, within the drawn texture, in pixels; for shaders
  // that declare _camSize. Every drawing sets it.
  virtual void setCamSize(double x, double y, double width, double height);
  HIDDEN void setArea(double x, double y, double width, double height) override { setCamSize(x, y, width, height); }

 protected:
  const Texts& fragmentTexts() const override;
};

}  // namespace flixel::graphics::tile
