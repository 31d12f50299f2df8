// Trail of a sprite: copies at its previous positions, the older, the more transparent.
#pragma once

#include "flixel/group/FlxTypedSpriteGroup.h"

namespace flixel::addons::effects {

class FlxTrail : public FlxTypedSpriteGroup {
 public:
  using Self = FlxTrail;
  // The trail advances every "delay" frames. The newest copy has the opacity "alpha", each older copy "diff" less.
  // Without a graphic, the copies look like the target.
  void construct(const Ref<FlxSprite>& target = {}, const Value& graphic = {}, int length = 10, int delay = 3,
                 double alpha = 0.4, double diff = 0.05);

  Ref<FlxSprite> target;
  int delay = 3;
  bool xEnabled = true, yEnabled = true, rotationsEnabled = true, scalesEnabled = true, framesEnabled = true;

  void update(double elapsed) override;
  void destroy() override;
  virtual void resetTrail();
  virtual void increaseLength(int amount);
  virtual void changeGraphic(const Value& image);
  virtual void changeValuesEnabled(bool angle, bool x = true, bool y = true, bool scale = true);

 private:
  struct Moment {
    double x, y, angle, scaleX, scaleY;
    Ref<graphics::frames::FlxFrame> frame;
    bool flipX, flipY;
  };
  void show(const Ref<FlxSprite>& copy, const Moment& moment);
  std::vector<Moment> recent_;  // the target's previous positions and frames, newest first
  Value graphic_;
  int counter_ = 0, length_ = 0;
  double transparency_ = 1, difference_ = 0;
};

}  // namespace flixel::addons::effects
