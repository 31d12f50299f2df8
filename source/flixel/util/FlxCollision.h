// Collisions by what is seen, not by hit boxes.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel::group {
class FlxTypedGroup;
}

namespace flixel::util {

class FlxCollision : public Object {
 public:
  // Whether both show something that opaque (0 to 255) at the same place of the camera's view.
  static bool pixelPerfectCheck(const Ref<FlxSprite>& contact, const Ref<FlxSprite>& target, int alphaTolerance = 1,
                                const Ref<FlxCamera>& camera = nullptr);
  static bool pixelPerfectPointCheck(int pointX, int pointY, const Ref<FlxSprite>& target, int alphaTolerance = 1);
  // Four walls round what the camera sees, outside of it or within; solid, and for the caller to add.
  static Ref<group::FlxTypedGroup> createCameraWall(const Ref<FlxCamera>& camera, bool placeOutside = true,
                                                    int thickness = 1, bool adjustWorldBounds = false);
};

}  // namespace flixel::util
