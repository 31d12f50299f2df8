/*
 * Passes the mesh arrays and the bitmap to each visible, existing camera, placed at the sprite's
 * position in that camera's view.
 */
#include "flixel/FlxStrip.h"

#include "flixel/FlxCamera.h"
#include "openfl/display/Shader.h"
#include "openfl/geom/ColorTransform.h"

namespace flixel {

void FlxStrip::draw() {
  if (alpha == 0 || !graphic || !vertices) return;
  Array<Ref<FlxCamera>> targets = get_cameras();
  for (int i = 0; targets && i < targets.length(); ++i) {
    Ref<FlxCamera> camera = targets[i];
    if (!camera || !camera->visible || !camera->exists) continue;
    Ref<FlxBasePoint> place = getScreenPosition(_point, camera);
    // Only position and offset place the mesh; scale, angle and origin are not passed on.
    place->subtract(offset->x, offset->y);
    camera->drawTriangles(graphic.value, vertices, indices, uvtData, colors, place, blend, repeat, antialiasing,
                          colorTransform.get(), shaderEnabled ? shader.value.get() : nullptr);
  }
}

void FlxStrip::destroy() {
  // With vertices null, a later draw() returns at its first check.
  vertices = uvtData = nullptr;
  indices = colors = nullptr;
  FlxSprite::destroy();
}

}  // namespace flixel
