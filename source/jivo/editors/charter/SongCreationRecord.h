#pragma once

#include "jivo/backend/chart/ChartData.h"
#include "runtime/Bytes.h"

namespace jivo::editors::charter {

// Data of a song to be created: its metadata and the contents of its sound files, which may be null.
class SongCreationRecord : public RecordView {
 public:
  using RecordView::RecordView;
  backend::chart::ChartMetaData meta() const { return get<backend::chart::ChartMetaData>("meta"_s); }
  Ref<Bytes> instBytes() const { return get<Ref<Bytes>>("instBytes"_s); }
  Ref<Bytes> voicesBytes() const { return get<Ref<Bytes>>("voicesBytes"_s); }
};

}  // namespace jivo::editors::charter
