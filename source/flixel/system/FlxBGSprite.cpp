/*
 * Fills each visible, existing camera with the sprite's colour instead of drawing its 1x1 graphic;
 * the opacity comes from alpha alone.
 */
#include "flixel/system/FlxBGSprite.h"

#include "flixel/FlxCamera.h"

namespace flixel::system {

void FlxBGSprite::construct() {
  FlxSprite::construct();
  makeGraphic(1, 1);
  scrollFactor->set();
}

void FlxBGSprite::draw() {
  for (Ref<FlxCamera> camera : get_cameras())
    if (camera && camera->visible && camera->exists) camera->fill(color | 0xff000000, true, alpha);
}

}  // namespace flixel::system
