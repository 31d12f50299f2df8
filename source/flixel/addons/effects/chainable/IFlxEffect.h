// What changes the picture of an effect sprite: several of them work one after the other.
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
  // Where the top left of the changed picture is, seen from that of the given one.
  Ref<math::FlxBasePoint> offset = math::FlxPoint::get();

  virtual void update(double elapsed) { (void)elapsed; }
  // May change the picture it is given, or return another one.
  virtual Ref<BitmapData> apply(const Ref<BitmapData>& bitmapData) { return bitmapData; }
  virtual void destroy() {}
};

// Rows (or columns) that jump aside.
class FlxGlitchEffect : public IFlxEffect {
 public:
  void construct(int strength = 4, int size = 1, double delay = 0.05, int direction = FlxGlitchDirection::HORIZONTAL);
  int strength = 4;  // in pixels
  int size = 1;      // how many rows jump together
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
  static constexpr int START = 1;  // strongest at the top, still from "center" on
  static constexpr int END = 2;    // still down to there, then stronger and stronger
};

class FlxWaveEffect : public IFlxEffect {
 public:
  // Without a center the middle.
  void construct(int mode = FlxWaveMode::ALL, int strength = 10, double center = -1, double speed = 3,
                 int wavelength = 5, int direction = FlxGlitchDirection::HORIZONTAL, double interlaceOffset = 0);
  int mode = FlxWaveMode::ALL;
  int strength = 10;
  double center = 0.5;  // share of the height
  double speed = 3;
  int wavelength = 5;
  int direction = FlxGlitchDirection::HORIZONTAL;
  double interlaceOffset = 0;  // by how much every other row is ahead, in turns of the wave
  void update(double elapsed) override { time_ += elapsed * speed; }
  Ref<BitmapData> apply(const Ref<BitmapData>& bitmapData) override;

 private:
  double time_ = 0;
};

struct FlxOutlineMode : Abstract {
  static constexpr int NORMAL = 0;  // a copy in each direction
  static constexpr int FAST = 1;    // in four
  static constexpr int PIXEL_BY_PIXEL = 2;
};

class FlxOutlineEffect : public IFlxEffect {
 public:
  void construct(int mode = FlxOutlineMode::FAST, int color = -1, int thickness = 1, int threshold = 0,
                 double quality = 1);
  int mode = FlxOutlineMode::FAST;
  int color = -1;
  int thickness = 1;
  int threshold = 0;  // only around what is more opaque than that, 0 to 255
  double quality = 1;
  Ref<BitmapData> apply(const Ref<BitmapData>& bitmapData) override;
};

// All that is visible takes one colour, which goes round the rainbow.
class FlxRainbowEffect : public IFlxEffect {
 public:
  void construct(double alpha = 1, double brightness = 1, double speed = 5, int startHue = 0);
  double alpha = 1;  // how much of it covers the picture
  double brightness = 1;
  double speed = 5;  // 60 times that many degrees a second
  double hue = 0;
  void update(double elapsed) override;
  Ref<BitmapData> apply(const Ref<BitmapData>& bitmapData) override;
};

class FlxShakeEffect : public IFlxEffect {
 public:
  // It starts with start().
  void construct(double intensity = 5, double duration = 0.5, const Function& onComplete = {}, int axes = 0x11);
  double intensity = 5;  // in pixels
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
