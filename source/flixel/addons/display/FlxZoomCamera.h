// Camera that changes its zoom smoothly: set targetZoom.
#pragma once

#include "flixel/FlxCamera.h"

namespace flixel::addons::display {

class FlxZoomCamera : public FlxCamera {
 public:
  using Self = FlxZoomCamera;
  void construct(int x = 0, int y = 0, int width = 0, int height = 0, double zoom = 0);

  double targetZoom = 1;
  double zoomSpeed = 25;     // the larger this value, the slower the zoom changes
  double zoomMargin = 0.25;  // while zoom > 1, "target" stays this far from the edges (fraction of the view)

  void update(double elapsed) override;
};

}  // namespace flixel::addons::display
