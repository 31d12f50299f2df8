// Bar for health, progress and the like. It draws the empty bar, and over it the visible part of the filled bar.
#pragma once

#include "flixel/FlxSprite.h"

namespace flixel::ui {

enum class FlxBarFillDirection {
  LEFT_TO_RIGHT,
  RIGHT_TO_LEFT,
  TOP_TO_BOTTOM,
  BOTTOM_TO_TOP,
  HORIZONTAL_INSIDE_OUT,
  HORIZONTAL_OUTSIDE_IN,
  VERTICAL_INSIDE_OUT,
  VERTICAL_OUTSIDE_IN
};

class FlxBar : public FlxSprite {
 public:
  using Self = FlxBar;
  // With "parentRef", the bar shows the value of that object's member "variable".
  void construct(double x = 0, double y = 0, FlxBarFillDirection direction = FlxBarFillDirection::LEFT_TO_RIGHT,
                 int width = 100, int height = 10, const Value& parentRef = {}, const String& variable = "",
                 double min = 0, double max = 100, bool showBorder = false);

  Value parent;
  String parentVariable;
  bool fixedPosition = true;  // false: follows the parent, at a distance of positionOffset
  Ref<FlxBasePoint> positionOffset;
  int barWidth = 0, barHeight = 0;
  PROPERTY(double, min) = 0;
  PROPERTY(double, max) = 100;
  PROPERTY(double, value) = 0;
  PROPERTY_ACCESSORS(double, percent);  // 0 to 100
  PROPERTY_READER(double, range);
  PROPERTY(int, numDivisions) = 100;  // number of steps from empty to full
  bool unbounded = false;             // fills continuously: ignores numDivisions
  PROPERTY(FlxBarFillDirection, fillDirection) = FlxBarFillDirection::LEFT_TO_RIGHT;
  Function emptyCallback, filledCallback;
  bool killOnEmpty = false;

  virtual void setRange(double min, double max);
  virtual void setParent(const Value& parentRef, const String& variable, bool track = false, int offsetX = 0,
                         int offsetY = 0);
  virtual void setCallbacks(const Function& onEmpty, const Function& onFilled, bool killOnEmpty = false);
  virtual void trackParent(int offsetX, int offsetY);
  virtual void stopTrackingParent(int posX, int posY);

  virtual Ref<FlxBar> createFilledBar(int empty, int fill, bool showBorder = false, int border = -1);
  virtual Ref<FlxBar> createColoredEmptyBar(int empty, bool showBorder = false, int border = -1);
  virtual Ref<FlxBar> createColoredFilledBar(int fill, bool showBorder = false, int border = -1);
  virtual Ref<FlxBar> createGradientBar(const Array<int>& empty, const Array<int>& fill, int chunkSize = 1,
                                        int rotation = 180, bool showBorder = false, int border = -1);
  virtual Ref<FlxBar> createGradientEmptyBar(const Array<int>& empty, int chunkSize = 1, int rotation = 180,
                                             bool showBorder = false, int border = -1);
  virtual Ref<FlxBar> createGradientFilledBar(const Array<int>& fill, int chunkSize = 1, int rotation = 180,
                                              bool showBorder = false, int border = -1);
  // Without an image, the bar has a plain colour. The image of the empty bar determines barWidth, barHeight and
  // numDivisions.
  virtual Ref<FlxBar> createImageBar(const Value& empty = {}, const Value& fill = {}, int emptyBackground = 0xff000000,
                                     int fillBackground = 0xff00ff00);
  virtual Ref<FlxBar> createImageEmptyBar(const Value& empty, int emptyBackground = 0xff000000);
  virtual Ref<FlxBar> createImageFilledBar(const Value& fill, int fillBackground = 0xff00ff00);

  virtual void updateBar();
  virtual void updateEmptyBar();
  virtual void updateFilledBar();
  void update(double elapsed) override;
  void draw() override;
  void destroy() override;

  virtual double set_min(double value);
  virtual double set_max(double value);
  virtual double set_value(double value);
  virtual double get_percent();
  virtual double set_percent(double value);
  double get_range() { return max - min; }
  virtual int set_numDivisions(int value);
  virtual FlxBarFillDirection set_fillDirection(FlxBarFillDirection value);

  // The filled bar; its clipRect shows the part up to the current value.
  Ref<FlxSprite> _front;

 private:
  void valueFromParent();
  void show(const Ref<FlxSprite>& part, const Ref<openfl::display::BitmapData>& picture);
  Ref<openfl::display::BitmapData> plain(int color, bool showBorder, int border);
  double pixelsFilled();
  bool fillsFromBothEnds();
};

}  // namespace flixel::ui
