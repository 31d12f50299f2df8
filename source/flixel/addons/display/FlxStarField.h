// Sky of moving stars, drawn pixel by pixel into one bitmap.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel::addons::display {

class FlxStar : public Object {
 public:
  double x = 0, y = 0;
  double d = 1;                 // distance from the player; only used by FlxStarField3D
  double prevX = 0, prevY = 0;  // drawn position in the previous frame; only used by FlxStarField3D
  double speed = 0;
  int index = 0;  // index of the star's colour: see setStarDepthColors()
};

class FlxStarField : public FlxSprite {
 public:
  using Self = FlxStarField;
  // If width or height is 0 or less, the game's width or height is used.
  void construct(int x, int y, int width, int height, int starAmount);

  int bgColor = 0xff000000;
  // Uses "depth" colours: from "lowestColor" for the slowest stars to "highestColor" for the fastest.
  virtual void setStarDepthColors(int depth, int lowestColor = 0xff585858, int highestColor = 0xffF4F4F4);
  virtual void setStarSpeed(double min, double max);
  void update(double elapsed) override;
  void draw() override;
  void destroy() override;

 protected:
  virtual void scatter(FlxStar&) {}  // moves the star to a random position
  virtual void move(FlxStar&, double) {}
  virtual void paint(openfl::display::BitmapData* picture, const FlxStar& star);
  int colorOf(const FlxStar& star) const;
  double speedByChance() const;
  std::vector<Ref<FlxStar>> stars_;
  std::vector<int> colors_;
  double minSpeed_ = 0, maxSpeed_ = 0;
};

// Stars that all move in one direction; faster stars look nearer (parallax).
class FlxStarField2D : public FlxStarField {
 public:
  using Self = FlxStarField2D;
  void construct(int x = 0, int y = 0, int width = 0, int height = 0, int starAmount = 300);
  Ref<FlxBasePoint> starVelocityOffset;  // direction of all stars; multiplied by each star's speed

 protected:
  void scatter(FlxStar& star) override;
  void move(FlxStar& star, double elapsed) override;
};

// Stars that come towards the player.
class FlxStarField3D : public FlxStarField {
 public:
  using Self = FlxStarField3D;
  void construct(int x = 0, int y = 0, int width = 0, int height = 0, int starAmount = 300);
  Ref<FlxBasePoint> center;  // vanishing point

 protected:
  void scatter(FlxStar& star) override;
  void move(FlxStar& star, double elapsed) override;
  void paint(openfl::display::BitmapData* picture, const FlxStar& star) override;
};

}  // namespace flixel::addons::display
