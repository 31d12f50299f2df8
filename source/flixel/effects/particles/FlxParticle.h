// A sprite with a short life, thrown out by an emitter.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel::effects::particles {

class FlxParticle : public FlxSprite {
 public:
  using Self = FlxParticle;
  double lifespan = 0;  // in seconds; 0 for ever
  double age = 0;
  double percent = 0;  // of its life, 0 to 1
  bool autoUpdateHitbox = false;

  virtual void onEmit() {}  // it has just been thrown out
  void update(double elapsed) override;
  void reset(double x, double y) override;

  // What changes while it lives.
  enum class Part : uint8_t { VelocityX, VelocityY, Spin, Alpha, ScaleX, ScaleY, Color };
  HIDDEN void run(Part part, double from, double to);

 private:
  struct Run {
    Part part;
    double from, to;
  };
  void apply(Part part, double value);
  std::vector<Run> runs_;
};

}  // namespace flixel::effects::particles
