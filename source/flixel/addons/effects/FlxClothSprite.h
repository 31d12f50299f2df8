// Sprite that hangs and blows like cloth: a mesh of points that keep their distances (Verlet integration).
#pragma once

#include "flixel/FlxStrip.h"
#include "flixel/util/FlxDirectionFlags.h"

namespace flixel::addons::effects {

class FlxClothSprite : public FlxStrip {
 public:
  using Self = FlxClothSprite;
  void construct(double x = 0, double y = 0, const Value& simpleGraphic = {}, int rows = 5, int columns = 5,
                 bool crossingConstraints = false);

  PROPERTY(int, pinnedSide) = flixel::util::FlxDirectionFlags::UP;  // FlxDirectionFlags of the sides that don't move
  int iterations = 3;  // passes that correct the distances, per frame: the more, the stiffer the cloth
  double meshFriction = 0.99;
  double maxVelocity = 200;
  Lazy<FlxBasePoint> meshVelocity;  // wind and gravity, in pixels per second squared

  // Rebuilds the mesh for the size of the current frame.
  virtual void setMesh(int columns, int rows, bool crossingConstraints = false);
  void update(double elapsed) override;
  void destroy() override;
  // Always true, because the cloth may hang into the view even if the sprite's frame is outside of it.
  bool isOnScreen(FlxCamera* camera = nullptr) override { return (void)camera, true; }
  virtual int set_pinnedSide(int value);

 private:
  struct Point {
    double x, y, oldX, oldY;
    bool pinned;
  };
  struct Thread {
    int a, b;
    double length;
  };
  void pin();
  void show();
  std::vector<Point> points_;
  std::vector<Thread> threads_;
  int columns_ = 0, rows_ = 0;
};

}  // namespace flixel::addons::effects
