// A slider with a text field for the exact value. Its scale is piecewise linear: each segment maps its own range, so
// that one track has room for small and for large values:
//
//   slider = make<UISlider>(20, 40, 160, 1, Array<SliderSegment>{{{"start", 0.25}, {"end", 1}, {"size", 0.5}},
//                                                                {{"start", 1}, {"end", 2}, {"size", 0.5}}}, true);
#pragma once

#include "jivo/editors/ui/SliderSegment.h"
#include "jivo/editors/ui/UISprite.h"

namespace jivo::editors::ui {

class UINumericStepper;
class UIText;

class UISlider : public UISprite {
 public:
  using Self = UISlider;
  // "centered": the bar is filled from the middle instead of from the left.
  void construct(double x, double y, Null<int> width, double value, const Array<SliderSegment>& segments,
                 bool centered);

  Array<SliderSegment> segments;
  int barWidth = 120;
  Ref<UISprite> progressbar;
  bool progressCentered = false;
  Ref<UIText> startText;
  Ref<UIText> endText;
  Ref<UISprite> selectableBar;  // the knob
  Ref<UISprite> selectableBarHighlight;
  Ref<UISprite> selectableHitbox;
  PROPERTY(double, value) = 0;
  Ref<UINumericStepper> valueStepper;
  Function onChange;          // called with (value)
  double __barProgress = 0;   // position of the knob, 0 to 1
  double visualProgress = 0;  // position where the knob is drawn; follows __barProgress smoothly
  int __stepperWidth = 25;

  void update(double elapsed) override;
  virtual double set_value(double value);
  virtual double __calcValue(double progress);
  virtual double __calcProgress(double value);

 private:
  void place(const Ref<flixel::FlxSprite>& part, double x);
  void drag();
  void typed(const String& text);
};

}  // namespace jivo::editors::ui
