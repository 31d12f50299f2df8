#pragma once

#include "openfl/filters/BitmapFilter.h"

namespace openfl::filters {

// Calculates each channel (red, green, blue, alpha) from all four channels: each row of the matrix has a factor for
// each channel, and an offset (-255..255).
class ColorMatrixFilter : public BitmapFilter {
 public:
  Array<double> matrix;  // four rows of five numbers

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
