// A camera that notes the box each picture covers in its view, and how opaque it is, in place of drawing it.
#pragma once

#include "flixel/FlxCamera.h"
#include "flixel/graphics/frames/FlxFrame.h"
#include "flixel/math/FlxMatrix.h"
#include "openfl/geom/ColorTransform.h"

namespace jivo {

class Paper : public flixel::FlxCamera {
 public:
  void drawPixels(flixel::graphics::frames::FlxFrame* frame, openfl::display::BitmapData*, flixel::math::FlxMatrix* m,
                  openfl::geom::ColorTransform* colors, Null<int>, bool, openfl::display::Shader*) override {
    const double w = frame->frame->width, h = frame->frame->height;
    const double left = m->tx + std::min(m->a * w, 0.0) + std::min(m->c * h, 0.0),
                 top = m->ty + std::min(m->b * w, 0.0) + std::min(m->d * h, 0.0),
                 right = m->tx + std::max(m->a * w, 0.0) + std::max(m->c * h, 0.0),
                 bottom = m->ty + std::max(m->b * w, 0.0) + std::max(m->d * h, 0.0);
    char text[100];
    std::snprintf(text, sizeof text, "%s %g,%g-%g,%g", frame->name.str().c_str(), left, top, right, bottom);
    if (!seen_.empty()) seen_ += " | ";
    seen_ += text;
    if (m->a * m->d - m->b * m->c < 0) seen_ += " mirrored";
    if (colors && colors->alphaMultiplier != 1) seen_ += " at " + Value(colors->alphaMultiplier).toString().str();
  }
  // What one object draws.
  std::string look(const Ref<flixel::FlxBasic>& object) {
    seen_.clear();
    object->draw();
    return seen_;
  }

 private:
  std::string seen_;
};

}  // namespace jivo
