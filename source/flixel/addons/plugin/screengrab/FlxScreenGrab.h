// Takes screenshots.
#pragma once

#include "flixel/FlxBasic.h"
#include "flixel/math/FlxRect.h"

namespace openfl::display {
class Bitmap;
}

namespace flixel::addons::plugin::screengrab {

class FlxScreenGrab : public FlxBasic {
 public:
  static inline Ref<openfl::display::Bitmap> screenshot;  // the last screenshot taken
  static inline Ref<math::FlxRect> region;                // null: the whole screen

  static void defineCaptureRegion(int x, int y, int width, int height) {
    region = make<math::FlxRect>(x, y, width, height);
  }
  static void clearCaptureRegion() { region = nullptr; }
  // Releasing any of these keys takes a screenshot.
  static void defineHotKeys(const Array<int>& keys, bool saveToFile = false, bool hideMouse = false);
  static void clearHotKeys() { hotkeys_ = nullptr; }
  // "saveToFile" opens a dialog in which the player chooses the file.
  static Ref<openfl::display::Bitmap> grab(const Ref<math::FlxRect>& captureRegion = {}, bool saveToFile = false,
                                           bool hideMouse = false);
  void update(double elapsed) override;

 private:
  static void save();
  static inline Array<int> hotkeys_;
  static inline bool saveToFile_ = false, hideMouse_ = false;
};

}  // namespace flixel::addons::plugin::screengrab
