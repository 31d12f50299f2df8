#pragma once

#include "openfl/filters/BitmapFilter.h"

namespace openfl::filters {

// Box blur over an area of blurX x blurY pixels, repeated "quality" times: the more often, the closer to a Gaussian
// blur.
class BlurFilter : public BitmapFilter {
 public:
  double blurX = 4;
  double blurY = 4;
  int quality = 1;

  void construct(double blurX = 4, double blurY = 4, int quality = 1);
  Ref<BitmapFilter> clone() override;
  HIDDEN Margin margin() const override;
  HIDDEN int passes() const override;
  HIDDEN display::Shader* prepare(int pass) override;

 protected:
  ~BlurFilter() override;

 private:
  Ref<display::Shader> shader_;
};

}  // namespace openfl::filters
