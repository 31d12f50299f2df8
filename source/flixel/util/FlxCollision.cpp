/*
 * Tests sprites for collisions by their pixels and builds walls around a camera's view. The test
 * of two sprites narrows the work to the overlap of their screen bounds, then asks both sprites
 * about one pixel after another and stops at the first hit. Its cost therefore grows with the area
 * of the overlap.
 */
#include "flixel/util/FlxCollision.h"

#include <cmath>

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/group/FlxTypedGroup.h"
#include "flixel/tile/FlxTileblock.h"

namespace flixel::util {

// Compares the sprites at each pixel of the camera's view where their bounding boxes overlap. This also works for
// rotated and scaled sprites.
bool FlxCollision::pixelPerfectCheck(const Ref<FlxSprite>& contact, const Ref<FlxSprite>& target, int alphaTolerance,
                                     const Ref<FlxCamera>& camera) {
  const Ref<FlxCamera> view = camera ? camera : FlxG::camera;
  const Ref<FlxRect> one = contact->getScreenBounds(nullptr, view), other = target->getScreenBounds(nullptr, view);
  // Rounded down to start on a whole pixel: boxes from 10.4 to 20 and from 15.2 to 30 are compared
  // at x = 15 to 19. Without an overlap the loops don't run, and the result is false.
  const double left = std::floor(std::max(one->x, other->x)), top = std::floor(std::max(one->y, other->y));
  const double right = std::min(one->x + one->width, other->x + other->width);
  const double bottom = std::min(one->y + one->height, other->y + other->height);
  one->put();
  other->put();
  const double scrollX = view->scroll->x, scrollY = view->scroll->y;
  const auto shows = [&](const Ref<FlxSprite>& sprite, double x, double y) {
    // Samples the middle of the pixel, and adds the scroll to get from screen to world
    // coordinates.
    return sprite->pixelsOverlapPoint(FlxPoint::weak(x + 0.5 + scrollX, y + 0.5 + scrollY), alphaTolerance, view);
  };
  for (double y = top; y < bottom; ++y)
    for (double x = left; x < right; ++x)
      if (shows(contact, x, y) && shows(target, x, y)) return true;
  return false;
}

bool FlxCollision::pixelPerfectPointCheck(int pointX, int pointY, const Ref<FlxSprite>& target, int alphaTolerance) {
  return target->pixelsOverlapPoint(FlxPoint::weak(pointX, pointY), alphaTolerance);
}

Ref<group::FlxTypedGroup> FlxCollision::createCameraWall(const Ref<FlxCamera>& camera, bool placeOutside, int thickness,
                                                         bool adjustWorldBounds) {
  const int left = static_cast<int>(camera->scroll->x), top = static_cast<int>(camera->scroll->y);
  const int wide = camera->width, high = camera->height, out = placeOutside ? thickness : 0;
  auto walls = make<group::FlxTypedGroup>();
  // Left, right, top, bottom. For a 640 x 480 view at (0, 0) and a thickness of 10, the outer
  // right wall starts at x = 640, the inner one at 630. The outer top and bottom walls are 660
  // wide, to close the corners.
  const int places[][4] = {{left - out, top, thickness, high},
                           {left + wide - thickness + out, top, thickness, high},
                           {left - out, top - out, wide + 2 * out, thickness},
                           {left - out, top + high - thickness + out, wide + 2 * out, thickness}};
  for (const auto& [x, y, width, height] : places) walls->add(make<tile::FlxTileblock>(x, y, width, height));
  if (adjustWorldBounds) FlxG::worldBounds->set(left - out, top - out, wide + 2 * out, high + 2 * out);
  return walls;
}

}  // namespace flixel::util
