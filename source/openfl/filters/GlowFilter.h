// Glow and drop shadow: the shape of the object in one colour, blurred. Drawn behind the object or, if "inner" is set,
// inside its edges.
#pragma once

#include "openfl/filters/BlurFilter.h"

namespace openfl::filters {

class GlowFilter : public BitmapFilter {
 public:
  int color = 0xff0000;
  double alpha = 1;
  double blurX = 6;
  double blurY = 6;
  double strength = 2;
  int quality = 1;
  bool inner = false;
  bool knockout = false;  // only the effect, without the object itself

  void construct(int color = 0xff0000, double alpha = 1, double blurX = 6, double blurY = 6, double strength = 2,
                 int quality = 1, bool inner = false, bool knockout = false);
  Ref<BitmapFilter> clone() override;
  HIDDEN Margin margin() const override;
  HIDDEN int passes() const override;
  HIDDEN display::Shader* prepare(int pass) override;
  HIDDEN Join join() const override;

 protected:
  ~GlowFilter() override;
  virtual double shiftX() const { return 0; }
  virtual double shiftY() const { return 0; }

 private:
  Ref<BlurFilter> blur_;
  Ref<display::Shader> shader_;
};

class DropShadowFilter : public GlowFilter {
 public:
  double distance = 4;
  double angle = 45;  // direction of the shadow: degrees, clockwise from the right
  bool hideObject = false;

  void construct(double distance = 4, double angle = 45, int color = 0, double alpha = 1, double blurX = 4,
                 double blurY = 4, double strength = 1, int quality = 1, bool inner = false, bool knockout = false,
                 bool hideObject = false);
  Ref<BitmapFilter> clone() override;
  HIDDEN Join join() const override;

 protected:
  double shiftX() const override;
  double shiftY() const override;
};

}  // namespace openfl::filters
