#pragma once

#include "runtime/RecordView.h"
#include "runtime/runtime.h"

namespace jivo::editors::ui {

// Range of values on a UISlider, and its share of the track:
//
//   {{"start", 0.25}, {"end", 1}, {"size", 0.5}}
class SliderSegment : public RecordView {
 public:
  using RecordView::RecordView;
  double start() const { return get<double>("start"_s); }
  double end() const { return get<double>("end"_s); }
  double size() const { return get<double>("size"_s); }  // share of the track; the sizes of all segments add up to 1
};

}  // namespace jivo::editors::ui
