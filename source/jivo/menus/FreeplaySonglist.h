// The songs that one can choose from: those of the mods, or the game's own where no mod has any.
// "data/freeplaySonglist.txt" names them in their order; without it there are all folders of "songs".
#pragma once

#include "jivo/backend/assets/AssetSource.h"
#include "jivo/backend/chart/ChartData.h"

namespace jivo::menus {

class FreeplaySonglist : public Object {
 public:
  using Self = FreeplaySonglist;
  void construct() {}

  Array<backend::chart::ChartMetaData> songs = Array<backend::chart::ChartMetaData>::make();

  static Ref<FreeplaySonglist> get(bool useListFile = true);
  // Adds those of a source; true when it has none.
  virtual bool getSongsFromSource(Null<bool> source, bool useListFile = true);
};

}  // namespace jivo::menus
