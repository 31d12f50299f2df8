// Debug overlay in the window's corner: frame rate, memory and version, and optional panels with details. F3 switches
// from the counters to counters and panels, then to nothing.
#pragma once

#include "flixel/math/FlxPoint.h"
#include "openfl/display/Bitmap.h"
#include "openfl/display/Sprite.h"
#include "openfl/text/TextField.h"

namespace jivo::backend::system::framerate {

class FramerateCategory;
class FramerateCounter;
class MemoryCounter;
class VantorBuildField;
using openfl::display::Bitmap;
using openfl::display::BitmapData;
using openfl::display::Sprite;
using openfl::text::TextField;
using openfl::text::TextFormat;

class Framerate : public Sprite {
 public:
  static inline Ref<Framerate> instance;
  static inline bool isLoaded = false;
  static inline Ref<TextFormat> textFormat;
  static inline Ref<FramerateCounter> fpsCounter;
  static inline Ref<MemoryCounter> memoryCounter;
  static inline Ref<VantorBuildField> vantorBuildField;
  static inline int debugMode = 1;  // 0 nothing, 1 counters, 2 panels too
  // Moves the overlay away from the window's corner, in game coordinates. Screens set it to keep their own text
  // visible.
  static inline Ref<flixel::math::FlxBasePoint> offset = flixel::math::FlxPoint::get();
  static inline String fontName = "assets/fonts/mono.ttf";
  STATIC_READER(Ref<BitmapData>, __bitmap);  // one black pixel, stretched to form backgrounds
  static Ref<BitmapData> get___bitmap();

  Ref<Bitmap> bgSprite;
  Array<Ref<FramerateCategory>> categories = Array<Ref<FramerateCategory>>::make();
  Ref<openfl::display::DisplayObject> __lastAddedSprite;
  double debugAlpha = 0;

  void construct();
  void __addToList(const Ref<openfl::display::DisplayObject>& sprite);
  void __addCategory(const Ref<FramerateCategory>& category);
  void __enterFrame(int deltaTime) override;

  // Whether a menu is behind the counters: then they are hidden. Independent of "visible", which belongs to scripts.
  HIDDEN static inline bool isOverMenu = false;
  // Sets the opacity of the counters: 1, or less in screens that have text behind them.
  HIDDEN static void setCountersAlpha(double alpha);
  // Creates a text field of the overlay: white, sized to its content, not selectable.
  HIDDEN static Ref<TextField> makeText(int size, bool multiline = false);
  HIDDEN static Ref<Bitmap> makeBackground(double alpha);
  // Distance to the window's left edge, in the overlay's coordinates.
  HIDDEN double margin() { return x / scaleX; }
  // Objects with a lower alpha are hidden and not updated.
  HIDDEN static constexpr double kHidden = 0.05;
};

}  // namespace jivo::backend::system::framerate
