// Pixel-perfect collision tests: they compare visible pixels, not hit boxes.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel::group {
class FlxTypedGroup;
}

namespace flixel::util {

class FlxCollision : public Object {
 public:
  // True if both sprites have an alpha of at least "alphaTolerance" (0 to 255) at the same position of the camera's
  // view.
  static bool pixelPerfectCheck(const Ref<FlxSprite>& contact, const Ref<FlxSprite>& target, int alphaTolerance = 1,
                                const Ref<FlxCamera>& camera = nullptr);
  static bool pixelPerfectPointCheck(int pointX, int pointY, const Ref<FlxSprite>& target, int alphaTolerance = 1);
  // Returns a group of four solid walls around the camera's view, outside or inside of its edges. The caller has to add
  // the group to the state.
  static Ref<group::FlxTypedGroup> createCameraWall(const Ref<FlxCamera>& camera, bool placeOutside = true,
                                                    int thickness = 1, bool adjustWorldBounds = false);
};

}  // namespace flixel::util
