#pragma once

#include "openfl/filters/BitmapFilter.h"

namespace openfl::filters {

// New colours out of old ones: each row of the matrix makes red, green, blue or alpha from all four and a number to
// add, 255 being full.
class ColorMatrixFilter : public BitmapFilter {
 public:
  Array<double> matrix;  // four rows of five

  void construct(const Array<double>& matrix = nullptr);
  Ref<BitmapFilter> clone() override { return make<ColorMatrixFilter>(matrix); }
  HIDDEN int passes() const override { return 1; }
  HIDDEN display::Shader* prepare(int pass) override;

 protected:
  ~ColorMatrixFilter() override;

 private:
  Ref<display::Shader> shader_;
};

}  // namespace openfl::filters
