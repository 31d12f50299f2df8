#pragma once

#include "openfl/filters/BitmapFilter.h"

namespace openfl::filters {

// Blurs over so many pixels; each further quality smooths the result once more.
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
