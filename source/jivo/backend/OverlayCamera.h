// Transparent camera that is drawn on top of all others. It isn't a default camera: only objects that are assigned to
// it appear on it.
//
//   camera = ownCamera_ = backend::overlayCamera();  // and in destroy: FlxG::cameras->remove(ownCamera_);
#pragma once

#include "flixel/FlxG.h"
#include "flixel/system/frontEnds/CameraFrontEnd.h"

namespace jivo::backend {

// Without a size, the camera covers the screen.
inline Ref<flixel::FlxCamera> overlayCamera(double x = 0, double y = 0, int width = 0, int height = 0) {
  const auto camera = make<flixel::FlxCamera>(x, y, width, height);
  camera->bgColor = 0;
  return flixel::FlxG::cameras->add(camera, false);
}

}  // namespace jivo::backend
