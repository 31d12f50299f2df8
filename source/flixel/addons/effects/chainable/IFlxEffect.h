// Effects for a FlxEffectSprite. They are applied to its bitmap one after the other.
#pragma once

#include "flixel/math/FlxPoint.h"

namespace openfl::display {
class BitmapData;
}

namespace flixel::addons::effects::chainable {

using openfl::display::BitmapData;

struct FlxGlitchDirection : Abstract {
  static constexpr int HORIZONTAL = 0;
  static constexpr int VERTICAL = 1;
};
using FlxWaveDirection = FlxGlitchDirection;

class IFlxEffect : public Object {
 public:
  bool active = true;
  // Position of the new bitmap's top left corner, relative to that of the given bitmap.
  Ref<math::FlxBasePoint> offset = math::FlxPoint::get();

  virtual void update(double elapsed) { (void)elapsed; }
  // Applies the effect. Returns the given bitmap, changed in place, or a new bitmap.
  virtual Ref<BitmapData> apply(const Ref<BitmapData>& bitmapData) { return bitmapData; }
  virtual void destroy() {}
};

// Shifts rows (or columns) by random distances.
class FlxGlitchEffect : public IFlxEffect {
 public:
  void construct(int strength = 4, int size = 1, double delay = 0.05, int direction = FlxGlitchDirection::HORIZONTAL);
  int strength = 4;  // largest shift, in pixels
  int size = 1;      // number of rows that are shifted together
  double delay = 0.05;
  int direction = FlxGlitchDirection::HORIZONTAL;
  void update(double elapsed) override;
  Ref<BitmapData> apply(const Ref<BitmapData>& bitmapData) override;

 private:
  double timer_ = 0;
  std::vector<int> jumps_;
};

struct FlxWaveMode : Abstract {
  static constexpr int ALL = 0;
  static constexpr int START = 1;  // waves end at "center", strongest at the top (direction VERTICAL: left)
  static constexpr int END = 2;    // waves begin at "center", strongest at the bottom (direction VERTICAL: right)
};

class FlxWaveEffect : public IFlxEffect {
 public:
  // A negative center means the middle.
  void construct(int mode = FlxWaveMode::ALL, int strength = 10, double center = -1, double speed = 3,
                 int wavelength = 5, int direction = FlxGlitchDirection::HORIZONTAL, double interlaceOffset = 0);
  int mode = FlxWaveMode::ALL;
  int strength = 10;
  double center = 0.5;  // fraction of the height (of the width with VERTICAL)
  double speed = 3;
  int wavelength = 5;
  int direction = FlxGlitchDirection::HORIZONTAL;
  double interlaceOffset = 0;  // phase shift of every other row, in periods of the wave
  void update(double elapsed) override { time_ += elapsed * speed; }
  Ref<BitmapData> apply(const Ref<BitmapData>& bitmapData) override;

 private:
  double time_ = 0;
};

struct FlxOutlineMode : Abstract {
  static constexpr int NORMAL = 0;  // draws the outline from copies shifted in eight directions
  static constexpr int FAST = 1;    // draws the outline from copies shifted in four directions
  static constexpr int PIXEL_BY_PIXEL = 2;
};

class FlxOutlineEffect : public IFlxEffect {
 public:
  void construct(int mode = FlxOutlineMode::FAST, int color = -1, int thickness = 1, int threshold = 0,
                 double quality = 1);
  int mode = FlxOutlineMode::FAST;
  int color = -1;
  int thickness = 1;
  int threshold = 0;  // pixels with an alpha (0 to 255) up to this get no outline
  double quality = 1;
  Ref<BitmapData> apply(const Ref<BitmapData>& bitmapData) override;
};

// Tints all visible pixels with one colour, whose hue changes continuously.
class FlxRainbowEffect : public IFlxEffect {
 public:
  void construct(double alpha = 1, double brightness = 1, double speed = 5, int startHue = 0);
  double alpha = 1;  // strength of the tint, 0 to 1
  double brightness = 1;
  double speed = 5;  // change of the hue, in degrees per 1/60 s
  double hue = 0;
  void update(double elapsed) override;
  Ref<BitmapData> apply(const Ref<BitmapData>& bitmapData) override;
};

class FlxShakeEffect : public IFlxEffect {
 public:
  // Inactive until start() is called.
  void construct(double intensity = 5, double duration = 0.5, const Function& onComplete = {}, int axes = 0x11);
  double intensity = 5;  // largest shift, in pixels
  double duration = 0.5;
  Function onComplete;
  int axes = 0x11;
  virtual void start();
  virtual void reset() { start(); }
  virtual void stop();
  void update(double elapsed) override;

 private:
  double left_ = 0;
};

}  // namespace flixel::addons::effects::chainable
