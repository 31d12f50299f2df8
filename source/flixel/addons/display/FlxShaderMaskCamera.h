// Camera whose view is visible only where its mask draws something: for spotlights, keyholes, torn paper.
//
//   var camera = new FlxShaderMaskCamera(); FlxG.cameras.add(camera);
//   camera.mask.add(new FlxSprite(0, 0, "light"));
#pragma once

#include "flixel/FlxCamera.h"
#include "flixel/group/FlxTypedGroup.h"

namespace flixel::addons::display {

class FlxShaderMaskCamera : public FlxCamera {
 public:
  void construct(double x = 0, double y = 0, int width = 0, int height = 0, double zoom = 0);

  Ref<group::FlxTypedGroup> mask;  // updated with this camera, and drawn with its scroll and zoom
  void update(double elapsed) override;
  void render() override;
  void destroy() override;

 private:
  Ref<FlxCamera> drawn_;  // camera that draws "mask"
};

}  // namespace flixel::addons::display
