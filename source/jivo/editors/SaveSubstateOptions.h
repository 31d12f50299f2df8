#pragma once

#include "runtime/RecordView.h"
#include "runtime/runtime.h"

namespace jivo::editors {

//   {{"defaultSaveFile", "events.json"}}
class SaveSubstateOptions : public RecordView {
 public:
  using RecordView::RecordView;
  String defaultSaveFile() const { return get("defaultSaveFile"_s, ""_s); }
  String saveExt() const { return get<String>("saveExt"_s); }  // without dot; null: the extension of defaultSaveFile
};

}  // namespace jivo::editors
