// Animation: a list of frames and their frame rate.
#pragma once

#include "flixel/animation/FlxBaseAnimation.h"

namespace flixel::animation {

class FlxAnimation : public FlxBaseAnimation {
 public:
  using Self = FlxAnimation;
  void construct(FlxAnimationController* parent = nullptr, const String& name = nullptr, const Array<int>& frames = {},
                 double frameRate = 0, bool looped = true, bool flipX = false, bool flipY = false);

  Array<int> frames;            // indexes into the sprite's frames
  double frameRate = 0;         // frames per second; 0: a still frame
  PROPERTY(int, curFrame) = 0;  // index in "frames"; values outside are clamped
  PROPERTY_READER(int, numFrames);
  PROPERTY_READER(double, delay);  // seconds per frame
  bool finished = true;
  bool paused = true;
  bool reversed = false;
  bool looped = true;
  int loopPoint = 0;  // index in "frames" at which the second loop and all later loops start
  bool flipX = false;
  bool flipY = false;
  double timeScale = 1;

  virtual void play(bool force = false, bool reversed = false, int frame = 0);
  virtual void restart() { play(true, reversed); }
  virtual void stop();
  virtual void reset();
  virtual void finish();
  virtual void pause() { paused = true; }
  virtual void resume() { paused = false; }
  virtual void reverse();
  void update(double elapsed) override;
  void destroy() override;
  Ref<FlxBaseAnimation> clone(FlxAnimationController* newParent) override;

  virtual int set_curFrame(int value);
  int get_numFrames() { return frames ? frames.length() : 0; }
  double get_delay() { return frameRate > 0 ? 1 / frameRate : 0; }
  String toString() override;

 private:
  void end();
  double timer_ = 0;
};

}  // namespace flixel::animation
