/*
 * Flips y for downscroll: at camera height 720, a 100 high object moves from y 50 to 570.
 */
#include "jivo/game/HudCamera.h"

#include "flixel/FlxObject.h"

namespace jivo::game {

Ref<FlxBasePoint> HudCamera::alterScreenPosition(flixel::FlxObject* object, const Ref<FlxBasePoint>& position) {
  if (downscroll) {
    double x = position->x, y = position->y;
    position->set(x, height - y - object->height);
  }
  return position;
}

}  // namespace jivo::game
