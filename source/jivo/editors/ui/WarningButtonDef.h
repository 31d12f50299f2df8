#pragma once

#include "runtime/RecordView.h"
#include "runtime/runtime.h"

namespace jivo::editors::ui {

// Button of a UIWarningSubstate:
//
//   {{"label", "Delete"}, {"color", 0xff0000}, {"onClick", Function(this, &X::remove)}}
class WarningButtonDef : public RecordView {
 public:
  using RecordView::RecordView;
  String label() const { return get("label"_s, ""_s); }
  Null<int> color() const { return get<Null<int>>("color"_s); }
  Function onClick() const { return get<Function>("onClick"_s); }  // called with (dialog) before it closes
};

}  // namespace jivo::editors::ui
